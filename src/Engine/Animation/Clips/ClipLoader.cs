/*
 * Builds an AnimationClip from a content element. Load gathers keys, curves, waves, delays and
 * events in a ClipRecipe for ClipBaker, while one PoseReader turns attributes into bone values and
 * remembers the named poses. Children are read in written order, so a pose must stand above the
 * keys that use it. An element's own settings are read before its bone values, because
 * PoseReader.ReadValues treats every attribute not yet taken as a bone.
 */
using System.Numerics;
using Engine.Sculpting;

namespace Engine.Animation;

/// <summary>Loads clips from their text.</summary>
[ContentLoader("AnimationClip")]
internal sealed partial class ClipLoader : IElementLoader
{
    [Dependency] private partial Skeleton Skeleton { get; }

    public EngineObject Load(ContentElement element, ContentReader reader)
    {
        var recipe = new ClipRecipe
        {
            Skeleton = Skeleton,
            Length = reader.Read(element, "length", 1f),
            Loops = reader.Read(element, "loop", false),
            Floats = reader.Read(element, "floats", false),
            Mirrors = reader.Read(element, "mirror", false),
        };
        if (recipe.Length <= 0)
            reader.Report(element.Line, "A clip's length is above 0.");

        var poses = new PoseReader(reader, Skeleton, element.Take("bones")?.Split(' ', StringSplitOptions.RemoveEmptyEntries) ?? []);
        foreach (var child in element.Children)
        {
            // Set before the switch for all known names; the default case takes the mark back.
            child.IsTaken = true;
            switch (child.Name)
            {
                case "Pose":
                    poses.ReadPose(child);
                    break;
                case "Key":
                    // Arguments are evaluated from left to right, so ReadValues comes last, and
                    // the key's own values overwrite those of the poses it names.
                    recipe.Keys.Add(new PoseKey(Time(child, reader), reader.Read<Ease?>(child, "ease"), poses.ReadValues(child, poses.Named(child))));
                    break;
                case "Curve":
                    ReadCurve(child, reader, poses, recipe);
                    break;
                case "Swing" or "Drift":
                    // Zero or negative cycles count as 1.
                    recipe.Waves.Add(new PoseWave(
                        child.Name == "Drift",
                        Math.Max(reader.Read(child, "cycles", 1), 1),
                        reader.Read(child, "phase", 0f),
                        Differences(poses.ReadValues(child))));
                    break;
                case "Delay":
                    ReadDelays(child, reader, poses, recipe);
                    break;
                case "Event":
                    // A missing call becomes empty text, for which Parse gives null, as it does
                    // for "(3)" or "Jump(3".
                    if (ClipEvent.Parse(Time(child, reader), child.Take("call") ?? "") is { } call)
                        recipe.Events.Add(call);
                    else
                        reader.Report(child.Line, "An event says which method to call: \"Method\" or \"Method(argument)\".");
                    break;
                default:
                    child.IsTaken = false;
                    break;
            }
        }

        // With any problem in the reader's list, the recipe is dropped unbaked and an empty clip
        // is returned.
        if (reader.Problems.Count > 0)
            return new AnimationClip();

        return new AnimationClip(ContentReader.MakeToSee(() => ClipBaker.Bake(recipe)))
        {
            Length = recipe.Length,
            Loops = recipe.Loops,
            Events = [.. recipe.Events.OrderBy(static call => call.Time)],
        };
    }

    private static float Time(ContentElement element, ContentReader reader)
    {
        var time = reader.Read(element, "at", 0f);
        if (time is < 0 or > 1)
            reader.Report(element.Line, "A clip runs from 0 to 1.");

        return time;
    }

    /// <summary>Reads a curve; the values of the bones are reached where the curve is 1.</summary>
    private static void ReadCurve(ContentElement element, ContentReader reader, PoseReader poses, ClipRecipe recipe)
    {
        var curve = reader.Read(element, "curve", AnimationCurve.Rising);
        // A single Spine.scale of 4 is read as (0.5, 4, 0.5) and becomes the difference (-0.5, 3,
        // -0.5).
        foreach (var (target, value) in Differences(poses.ReadValues(element)))
            recipe.Curves.Add(new PoseCurve(target, value, curve));
    }

    private static void ReadDelays(ContentElement element, ContentReader reader, PoseReader poses, ClipRecipe recipe)
    {
        foreach (var attribute in element.Attributes)
        {
            // A name without its side gives two bones: Arm sets the same delay for ArmL and ArmR.
            foreach (var bone in poses.Bones(attribute))
                recipe.Delays[bone] = reader.Read(element, attribute.Name, 0f);
        }
    }

    /// <summary>Turns scales into differences from 1, because curves and waves add their values to the pose.</summary>
    private static Dictionary<PoseTarget, Vector3> Differences(Dictionary<PoseTarget, Vector3> values) =>
        values.ToDictionary(static pair => pair.Key, static pair => pair.Value - pair.Key.Rest);
}
