#include "engine/app/app.h"
#include "src/welcome.h"

// Where everything comes together: the scenes by the names that saves and openers use, and the
// nodes that live as long as the app.
int main(int count, char** arguments) {
	App app(count, arguments);
	Scenes::add("welcome", [] { return std::make_unique<Welcome>(); });
	return app.run("welcome");
}
