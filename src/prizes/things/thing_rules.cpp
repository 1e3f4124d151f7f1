/*
 * Writes the drawable things out as a list of maps holding their physical data, box and solid
 * parts. Numbers pass through RulesPrint::canon, with a separate digit setting for geometry.
 */
#include "src/prizes/things/thing_rules.h"

#include "src/online/rules/rules_print.h"
#include "src/prizes/things/things.h"

static Value geometry(const Value& value) { return RulesPrint::canon(value, RulesPrint::GEOMETRY_DIGITS); }

static Value shape_record(const Shape& shape) {
	const Value radius = geometry(shape.radius()), height = geometry(shape.height());
	switch (shape.kind()) {
	case Shape::BOX: return Map{{"class", "Box"}, {"size", geometry(shape.size())}};
	case Shape::BALL: return Map{{"class", "Ball"}, {"radius", radius}};
	case Shape::CAPSULE: return Map{{"class", "Capsule"}, {"radius", radius}, {"height", height}};
	case Shape::CYLINDER: return Map{{"class", "Cylinder"}, {"radius", radius}, {"height", height}};
	case Shape::HULL: return Map{{"class", "Hull"}, {"points", geometry(shape.points())}};
	}
	// A kind without a case above ends here as an empty value.
	return {};
}

Value ThingRules::record() {
	List things;
	for (int index : Things::drawable()) {
		const ThingDef& thing = *Things::def(index);
		// Name, blurb and front are not written, so changing them leaves these fields as they
		// were.
		Map record;
		for (const auto& [field, value] : Map{{"id", thing.id}, {"set_id", thing.set_id}, {"size", thing.size}, {"mass", thing.mass},
		                                      {"friction", thing.friction}, {"bounce", thing.bounce}, {"low", thing.low}, {"oversized", thing.oversized}})
			record.set(field, RulesPrint::canon(value));
		record.set("box", geometry(List{thing.box.corner, thing.box.size}));
		List parts;
		// A pair without field names, shape first and placement second; parts keep the order
		// parts() gives, so reordering them changes the record.
		for (const ThingDef::Part& part : thing.parts()) parts.push_back(List{shape_record(*part.shape), geometry(part.at)});
		record.set("parts", parts);
		things.push_back(record);
	}
	return things;
}
