#include "engine/base/log.h"

#include <fcntl.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <mutex>

namespace {

constexpr long FULL = 512 * 1024;  // then the file steps aside for a new one

struct Book {
	std::mutex lock;
	std::string path;
	std::FILE* file = nullptr;
	std::vector<Log::Ear*> ears;
};

// Never taken down: the last destructors may still have something to say.
Book& book() {
	static Book* book = new Book;
	return *book;
}

}  // namespace

namespace Log {
void hand_out(const std::string& line) {
	for (Ear* ear : book().ears) ear->lines_.push_back(line);
}
}  // namespace Log

namespace {

void open(Book& book) {
	std::error_code failed;
	std::filesystem::create_directories(std::filesystem::path(book.path).parent_path(), failed);
	// Should a pipe lie there, nobody waits for its other end.
	const int file = ::open(book.path.c_str(), O_WRONLY | O_APPEND | O_CREAT | O_CLOEXEC | O_NONBLOCK, 0644);
	book.file = file < 0 ? nullptr : fdopen(file, "a");
}

void keep(Book& book, const std::string& line) {
	if (!book.file) return;
	std::fputs((line + "\n").c_str(), book.file);
	std::fflush(book.file);
	if (std::ftell(book.file) < FULL) return;
	std::fclose(book.file);
	std::rename(book.path.c_str(), (book.path + ".old").c_str());
	open(book);
}

void say(std::FILE* where, const std::string& line) {
	std::lock_guard hold(book().lock);
	std::fputs((line + "\n").c_str(), where);
	std::fflush(where);
	keep(book(), line);
	Log::hand_out(line);
}

}  // namespace

void Log::line(std::string_view text) { say(stdout, std::string(text)); }
void Log::warning(std::string_view text) { say(stderr, "WARNING: " + std::string(text)); }
void Log::error(std::string_view text) { say(stderr, "ERROR: " + std::string(text)); }

void Log::keep_in(const std::string& folder) {
	std::lock_guard hold(book().lock);
	if (book().file) std::fclose(book().file);
	book().path = folder + "/quorvale.log";
	open(book());
}

Log::Ear::Ear() {
	std::lock_guard hold(book().lock);
	book().ears.push_back(this);
}

Log::Ear::~Ear() {
	std::lock_guard hold(book().lock);
	std::erase(book().ears, this);
}

std::vector<std::string> Log::Ear::lines() const {
	std::lock_guard hold(book().lock);
	return lines_;
}

bool Log::Ear::heard(std::string_view part) const {
	std::vector<std::string> all = lines();
	return std::any_of(all.begin(), all.end(), [part](const std::string& line) { return line.find(part) != line.npos; });
}
