/*
 * Builds a Sculpture from the layers of a model, base first and skin last. Read takes the numbers
 * on the layers themselves, then the colours, then the other children in order, and finally lets
 * the features finish. Add turns a child into a bone, a socket, a feature's work or, failing
 * these, a shape. The order matters: colours must be defined before shapes name them, and bones
 * must precede the shapes that they move. A faulty child is reported, and reading goes on with the
 * next one.
 */
using System.Numerics;

namespace Engine.Sculpting;

/// <summary>Reads a model's text: each element is a shape or a feature, added in the order of the file.</summary>
public static class SculptureReader
{
    private const string ColorsElement = "Colors";
    /// <summary>
    /// Serves the spelling hint alone. The accepted names stand in the switches of Add and
    /// ReadShape, so a new shape needs an entry both there and here.
    /// </summary>
    private static readonly string[] Shapes = ["Ball", "Cone", "Drum", "Box", "Line", "Bone", "Socket"];

    /// <param name="layers">The model's elements; for a skin, preceded by those of its base model.</param>
    public static Sculpture Read(IReadOnlyList<ContentElement> layers, ContentReader reader)
    {
        var colors = new Dictionary<string, Color32>();
        var sculpture = new Sculpture();
        var features = new List<SculptureFeature>();
        foreach (var layer in layers)
        {
            var model = new SculptureElement(layer, colors);
            // The current value is the fallback, so a later layer overrides just what it states:
            // if the base sets triangles and the skin does not, the base's number stays. A
            // malformed number here ends the whole reading, because these calls stand outside the
            // local Read that catches faults.
            sculpture.Triangles = (int)model.Number("triangles", sculpture.Triangles);
            sculpture.Detail = model.Number("detail", sculpture.Detail);
            sculpture.Outline = model.Number("outline", sculpture.Outline);
            sculpture.Sway = model.Number("sway", sculpture.Sway);
        }

        // The skin's colours are defined first, because the first definition of a name counts.
        foreach (var child in layers.Reverse().SelectMany(static layer => layer.TakeChildren(ColorsElement)))
            Read(child, element => element.DefineColors());
        // The base's children come before the skin's, so a bone or socket of the skin meets the
        // one it changes.
        foreach (var child in layers.SelectMany(static layer => layer.Children).Where(static child => child.Name != ColorsElement))
            Read(child, element => Add(element, sculpture, features));

        foreach (var feature in features)
            feature.Finish(sculpture);

        return sculpture;

        void Read(ContentElement child, Action<SculptureElement> use)
        {
            child.IsTaken = true;
            try
            {
                var element = new SculptureElement(child, colors);
                use(element);
                // Must follow use, which reads the attributes. If use throws, this check is
                // skipped, since attributes not reached yet would look misspelt. An element with
                // an unknown attribute is reported, but what it added stays.
                element.Finish();
            }
            catch (ContentException exception)
            {
                reader.Report(exception);
            }
        }
    }

    private static void Add(SculptureElement element, Sculpture sculpture, List<SculptureFeature> features)
    {
        switch (element.Type)
        {
            case "Bone":
                AddBone(element, sculpture);
                break;
            case "Socket":
                AddSocket(element, sculpture);
                break;
            // Features are looked up before shapes, so a feature registered under a shape's name
            // would take precedence. Each element gets its own instance, which joins the list
            // after Add has succeeded; a feature that failed is therefore not finished.
            case var type when Classes.With<SculptureFeatureAttribute>().Find(type) is { } found:
                var feature = found.Create();
                feature.Add(element, sculpture);
                features.Add(feature);
                break;
            default:
                sculpture.Add(ReadShape(element, sculpture), element.Flag("pair"));
                break;
        }
    }

    private static Shape ReadShape(SculptureElement element, Sculpture sculpture)
    {
        Shape shape = element.Type switch
        {
            "Ball" => ReadBall(element, sculpture),
            "Cone" => ReadCone(element, sculpture),
            "Drum" => ReadDrum(element, sculpture),
            "Box" => new Box(element.Place("at", sculpture), element.Vector("size"), element.Number("round", 0.03f), element.Turn("turn")),
            "Line" => new Tube(Smooth(element.Places("points", sculpture)), element.Number("size", 0.01f)) { Role = ShapeRole.Part, Outline = 0 },
            _ => throw element.Fault($"there is no shape \"{element.Type}\"", Spelling.Hint(element.Type, Shapes.Concat(Classes.With<SculptureFeatureAttribute>().Select(static feature => feature.Key)))),
        };
        // Without the attribute the shape keeps its own role, which is Part for a Line.
        var role = element.Text("as") switch
        {
            "" => shape.Role,
            "body" => ShapeRole.Body,
            "cut" => ShapeRole.Cut,
            "paint" => ShapeRole.Paint,
            "part" => ShapeRole.Part,
            var other => throw element.Fault($"as=\"{other}\" is none of body, cut, paint and part"),
        };
        // In a model with bones, a shape belongs to "Head" unless it names another. The name needs
        // to match just the beginning of a bone's name, so "Arm" is accepted if there is an
        // "ArmL"; the hint drops the side letters for the same reason.
        var bone = element.Text("bone", sculpture.Bones.Count > 0 ? "Head" : "");
        if (bone.Length > 0 && !sculpture.Bones.Exists(candidate => candidate.Name.StartsWith(bone, StringComparison.Ordinal)))
            throw element.Fault($"there is no bone \"{bone}\"", Spelling.Hint(bone, sculpture.Bones.Select(static known => known.Name.TrimEnd('L', 'R'))));

        // The check uses the role after "as" was applied, so a Ball may have a trim if it is
        // declared a part.
        var trim = (int)element.Number("trim", 0);
        if (trim != 0 && role != ShapeRole.Part)
            throw element.Fault("only a part takes its colour from a palette");

        return shape with
        {
            Trim = trim,
            Role = role,
            Bone = bone,
            Color = element.Color("color", new Color32(255, 255, 255)),
            Blend = element.Number("blend", shape.Blend),
            Outline = element.Number("outline", shape.Outline),
        };
    }

    private static Ball ReadBall(SculptureElement element, Sculpture sculpture)
    {
        // The place is found first because the default rotation depends on the surface normal
        // there.
        var place = element.Place("at", sculpture);
        // A shape on the body's front is turned along the surface unless the element has a rotation.
        var turn = element.Numbers("at").Length == 2 && !element.Has("turn")
            ? Rotation.Look(sculpture.NormalAt(place), Vector3.UnitY)
            : element.Turn("turn");
        return new Ball(place, element.Vector("size", new Vector3(0.1f)), turn);
    }

    private static Cone ReadCone(SculptureElement element, Sculpture sculpture)
    {
        // The first and last numbers are the two radii, so a single number gives both ends the
        // same radius.
        var radii = element.Numbers("size", 0.05f);
        return new Cone(element.Place("from", sculpture), element.Place("to", sculpture), radii[0], radii[^1]);
    }

    private static Drum ReadDrum(SculptureElement element, Sculpture sculpture)
    {
        var radii = element.Numbers("size", 0.05f);
        return new Drum(element.Place("from", sculpture), element.Place("to", sculpture), radii[0], radii[^1], element.Number("round", 0.02f));
    }

    private static void AddBone(SculptureElement element, Sculpture sculpture)
    {
        var name = element.Text("name");
        var place = element.Place("at", sculpture);
        // A known name moves the existing bone and keeps its parent and its index in the list. The
        // parent is read for a new bone alone, so stating it again for a known one is reported as
        // an unknown attribute.
        var index = sculpture.Bones.FindIndex(bone => bone.Name == name);
        if (index < 0)
            sculpture.Bones.Add(new Bone(name, element.Text("parent"), place));
        else
            sculpture.Bones[index] = sculpture.Bones[index] with { Position = place };
    }

    private static void AddSocket(SculptureElement element, Sculpture sculpture)
    {
        var name = element.Text("name");
        var index = sculpture.Sockets.FindIndex(socket => socket.Name == name);
        // Read before the old socket is removed, because its bone is the fallback. Position and
        // turn are not inherited: the new element must give the place, and a missing turn means
        // zero.
        var bone = element.Text("bone", index < 0 ? "" : sculpture.Sockets[index].Bone);
        if (index >= 0)
            sculpture.Sockets.RemoveAt(index);

        sculpture.Sockets.Add(new Socket(name, bone, element.Place("at", sculpture), element.Vector("turn")));
    }

    /// <summary>Computes a smooth curve through points, with five steps between two of them.</summary>
    private static Vector3[] Smooth(Vector3[] points)
    {
        const int steps = 5;
        // Each gap between points yields five steps, and the one extra entry is the last point:
        // three points give 2 * 5 + 1 = 11.
        var result = new Vector3[(points.Length - 1) * steps + 1];
        for (var i = 0; i < result.Length; i++)
        {
            // The limit keeps the last entry in the last gap. With three points, i = 7 gives gap 1
            // and t = 0.4, while i = 10 gives gap 1 and t = 1, which is exactly the end point.
            var from = Math.Min(i / steps, points.Length - 2);
            var t = (i - from * steps) / (float)steps;
            var (a, b) = (points[Math.Max(from - 1, 0)], points[from]);
            var (c, d) = (points[from + 1], points[Math.Min(from + 2, points.Length - 1)]);
            // A Catmull-Rom spline: it runs from b at t = 0 to c at t = 1, and the neighbours a
            // and d set the direction there. At the ends of the line the missing neighbour is
            // replaced by the end point itself.
            result[i] = 0.5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t + (3 * b - a - 3 * c + d) * t * t * t);
        }

        return result;
    }
}
