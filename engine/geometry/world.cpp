/*
 * Keeps a list of all worlds, which enter it when made and leave it when destroyed, and passes the
 * page's size on to them and their cameras. Each world remembers its size for a camera that is set
 * later.
 */
#include "engine/geometry/world.h"

#include "engine/tree/redraw.h"

double World::scale = 1;
int World::samples = 4;
bool World::shown = true;

namespace {
Vec2 whole_page{1080, 2400};
std::vector<World*> worlds;
}  // namespace

World::World(std::string name) : Node(std::move(name)), page_(whole_page) { worlds.push_back(this); }

World::~World() { std::erase(worlds, this); }

void World::set_page(const Vec2& size) {
	whole_page = size;
	for (World* world : worlds)
		if (!dynamic_cast<View*>(world)) world->fit(size);
	Redraw::ask();
}

void World::fit(const Vec2& page) {
	page_ = page;
	if (camera_) camera_->page = page;
}

void World::set_camera(Camera* camera) {
	camera_ = camera;
	if (camera) camera->page = page_;
	Redraw::ask();
}

const std::vector<World*>& World::all() { return worlds; }

World* World::of(const Node& node) { return node.above_of_kind<World>(); }

View::View(std::string name, int width, int height) : World(std::move(name)), width(width), height(height) {
	Picture size_only;
	size_only.width = width;
	size_only.height = height;
	texture_ = std::make_shared<Texture>(std::move(size_only));
	// The base class has just taken the whole page's size, which must not reach a view's camera.
	fit({width, height});
}
