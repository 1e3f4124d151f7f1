/*
 * Stores one game in one of three ways: by the game's own functions, as JSON, or as letters,
 * checksum and binary data, where reading checks the first two before it decodes the rest.
 */
#include "src/common/resume_file.h"

#include "engine/base/binary.h"
#include "engine/base/files.h"
#include "engine/base/hash.h"
#include "src/common/safe_json.h"

static constexpr size_t LETTERS = 4, SUM = 16;

static std::string sum_of(std::string_view bytes) {
	const auto sum = md5(bytes);
	return {sum.begin(), sum.end()};
}

Value ResumeFile::read() const {
	if (own_) return own_->read();
	if (path_.empty()) return {};
	if (letters_.empty()) return SafeJson::read(path_);
	const std::string bytes = SafeJson::read_bytes(path_).value_or("");
	if (bytes.size() < LETTERS + SUM || !bytes.starts_with(letters_)) return {};
	const std::string_view game = std::string_view(bytes).substr(LETTERS + SUM);
	if (bytes.compare(LETTERS, SUM, sum_of(game)) != 0) return {};
	return Binary::read(game).value_or(Value());
}

bool ResumeFile::write(const Value& game) const {
	// Nothing to keep counts as success, and a file from before stays; only clear takes it away.
	if (game.is_nothing() || game == Value(Map())) return true;
	if (own_) return own_->write(game);
	if (path_.empty()) return true;
	SafeJson::make_way(path_);
	if (letters_.empty()) return SafeJson::write(path_, game, false);
	const std::string bytes = Binary::write(game);
	return SafeJson::write_bytes(path_, letters_ + sum_of(bytes) + bytes, false);
}

void ResumeFile::clear() const {
	if (own_) return own_->clear();
	if (!path_.empty()) SafeJson::remove_held(path_);
}

bool ResumeFile::give_room(const std::function<bool()>& write) const {
	// Read before clear, as the file is gone while `write` runs. The raw bytes go back unchanged,
	// whatever their format.
	const std::optional<std::string> game = path_.empty() ? std::nullopt : Files::read(path_);
	clear();
	if (write()) return true;
	if (game) Files::write_whole(path_, *game);
	return false;
}
