using System.Numerics;
using Engine.Sculpting;

namespace Engine.Animation;

/// <summary>Reads the bone values in a clip's elements.</summary>
/// <remarks>
/// Head="10 0 5" rotates the head against the neck, Head.facing against the whole model; Hips.move moves, Spine.scale scales,
/// shape.Blink sets a blend shape, or the controller's parameter of that name. A single number rotates about X: forwards for bones that point up, backwards for those that hang.
/// A single number of scale squashes or stretches the bone and keeps its volume. A paired bone without its side means both bones,
/// with the value for the right one.
/// </remarks>
internal sealed class PoseReader(ContentReader reader, Skeleton skeleton, string[] furtherBones)
{
    private const string ShapePrefix = "shape.";

    private readonly Dictionary<string, Dictionary<PoseTarget, Vector3>> _poses = new(StringComparer.Ordinal);

    /// <summary>Reads a named pose, which keys can use.</summary>
    public void ReadPose(ContentElement element)
    {
        var name = element.Take("name") ?? "";
        var basis = Named(element);
        if (name.Length == 0 || !_poses.TryAdd(name, ReadValues(element, basis)))
            reader.Report(element.Line, "Every pose needs a name of its own.");
    }

    /// <summary>The poses that an element names in its attribute "pose", each applied over the previous one; "~name" is mirrored.</summary>
    public Dictionary<PoseTarget, Vector3> Named(ContentElement element)
    {
        var values = new Dictionary<PoseTarget, Vector3>();
        if (element.TakeAttribute("pose") is not { } named)
            return values;

        foreach (var name in named.Value.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            if (!_poses.TryGetValue(name.TrimStart('~'), out var pose))
            {
                reader.Report(named.Line, $"There is no pose \"{name}\" above this line.");
                continue;
            }

            foreach (var (target, value) in pose)
            {
                if (name[0] == '~')
                    values[target.Mirrored] = target.Mirror(value);
                else
                    values[target] = value;
            }
        }

        return values;
    }

    /// <summary>Reads every attribute that is not read yet as the value of a bone.</summary>
    public Dictionary<PoseTarget, Vector3> ReadValues(ContentElement element, Dictionary<PoseTarget, Vector3>? into = null)
    {
        var values = into ?? [];
        foreach (var attribute in element.Attributes)
        {
            if (attribute.IsTaken)
                continue;

            attribute.IsTaken = true;
            if (ReadTarget(attribute) is not { } target || ReadValue(attribute, target.Channel) is not { } value)
                continue;

            if (IsPair(target.Bone))
            {
                target = target with { Bone = target.Bone + 'R' };
                values[target.Mirrored] = target.Mirror(value);
            }

            values[target] = value;
        }

        return values;
    }

    /// <summary>The bones that a name stands for.</summary>
    public string[] Bones(ContentAttribute attribute)
    {
        if (IsPair(attribute.Name))
            return [attribute.Name + 'L', attribute.Name + 'R'];

        if (!IsBone(attribute.Name))
            reader.Report(attribute.Line, $"There is no bone \"{attribute.Name}\".");

        return [attribute.Name];
    }

    private PoseTarget? ReadTarget(ContentAttribute attribute)
    {
        if (attribute.Name.StartsWith(ShapePrefix, StringComparison.Ordinal))
            return new PoseTarget(attribute.Name[ShapePrefix.Length..], PoseChannel.Shape);

        var dot = attribute.Name.IndexOf('.');
        var bone = dot < 0 ? attribute.Name : attribute.Name[..dot];
        PoseChannel? channel = dot < 0 ? PoseChannel.Turn : attribute.Name[dot..] switch
        {
            ".facing" => PoseChannel.Facing,
            ".move" => PoseChannel.Move,
            ".scale" => PoseChannel.Scale,
            _ => null,
        };
        if (channel is { } known && (IsBone(bone) || IsPair(bone)))
            return new PoseTarget(bone, known);

        reader.Report(attribute.Line, channel == null ? $"\"{attribute.Name}\" ends in none of .facing, .move and .scale." : $"There is no bone \"{bone}\"; a clip for other things lists their names in its attribute \"bones\".");
        return null;
    }

    private Vector3? ReadValue(ContentAttribute attribute, PoseChannel channel)
    {
        if (ValueText.TryRead(typeof(float), attribute.Value, out var single) && single is float number)
        {
            if (channel == PoseChannel.Scale && number <= 0)
                reader.Report(attribute.Line, $"{attribute.Name}: a scale is above 0.");

            return channel == PoseChannel.Scale ? new Vector3(1 / MathF.Sqrt(number), number, 1 / MathF.Sqrt(number)) : new Vector3(number, 0, 0);
        }

        if (channel != PoseChannel.Shape && ValueText.TryRead(typeof(Vector3), attribute.Value, out var all) && all is Vector3 vector)
            return vector;

        reader.Report(attribute.Line, $"{attribute.Name}: \"{attribute.Value}\" is neither one number nor three.");
        return null;
    }

    private bool IsBone(string name) => name == "Root" || skeleton.Find(name) != null || furtherBones.Contains(name);

    private bool IsPair(string name) => IsBone(name + 'L');
}
