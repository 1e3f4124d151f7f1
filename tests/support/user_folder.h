#pragma once

#include "engine/base/files.h"

#include <cstdlib>
#include <filesystem>

// An empty user data folder for the length of a test.
class UserFolder {
public:
	explicit UserFolder(const std::filesystem::path& place = std::filesystem::temp_directory_path()) : before_(Files::user_folder()) {
		std::string path = place / "quorvale-XXXXXX";
		Files::set_user_folder(mkdtemp(path.data()));
	}
	~UserFolder() {
		std::string mine = Files::user_folder();
		Files::set_user_folder(before_);
		std::filesystem::remove_all(mine);
	}
	UserFolder(const UserFolder&) = delete;

private:
	std::string before_;
};
