using System.Numerics;

namespace Engine.Sculpting;

/// <summary>A pair of glossy eyes on the front of the head.</summary>
/// <remarks>
/// Clips close the eyes by the bones EyeL and EyeR, if the model has them. Bones LidL and LidR hold a curved line that is too small
/// to be visible. A clip that scales it by <see cref="LidScale"/> shows a closed, smiling eye; a clip that also rotates it shows a wincing eye.
/// </remarks>
[SculptureFeature("Eyes")]
internal sealed class EyeFeature : SculptureFeature
{
    private const float LidScale = 20;

    private static readonly Vector3[] LidStroke = [new(-0.072f, -0.034f, 0.03f), new(-0.03f, 0.018f, 0.042f), new(0, 0.036f, 0.045f), new(0.03f, 0.018f, 0.042f), new(0.072f, -0.034f, 0.03f)];
    private static readonly Color32 White = new(255, 255, 255);
    private static readonly Color32 Dark = new(32, 22, 26);
    private static readonly Color32 Light = new(255, 240, 214);

    /// <summary>The factor by which clips scale a bone when they show its shapes.</summary>
    public static float ShownScale(string bone) => bone is "LidL" or "LidR" ? LidScale : 1;

    public override void Add(SculptureElement element, Sculpture sculpture)
    {
        var numbers = element.Numbers("at");
        var size = element.Number("size", 1);
        var white = element.Color("white", White);
        var iris = element.Color("iris", Dark);
        var pupil = element.Number("pupil", 1);
        var lid = element.Color("lid", default);
        var lidTilt = element.Number("tilt", 0);
        var forward = element.Number("forward", 0.45f);

        for (var side = 1; side >= -1; side -= 2)
        {
            var place = numbers.Length == 2
                ? sculpture.FrontAt(numbers[0] * side, numbers[1])
                : new Vector3(numbers[0] * side, numbers[1], numbers[2]);
            var out3 = Vector3.Normalize(Vector3.Lerp(sculpture.NormalAt(place), Vector3.UnitZ, forward));
            var turn = Rotation.Look(out3, Vector3.UnitY);
            var bone = Place("Eye", side, place, sculpture) ?? "Head";
            if (Place("Lid", side, place, sculpture) is { } lidBone)
            {
                var stroke = LidStroke.Select(point => place + Vector3.Transform(point * (size / LidScale), turn));
                sculpture.Add(new Tube([.. stroke], 0.019f * size / LidScale) { Role = ShapeRole.Part, Bone = lidBone, Color = Dark, Outline = 0 });
            }

            Add(new Vector3(0, 0, 0), new Vector3(0.078f, 0.094f, 0.034f), white, 0.55f);
            var toward = -side * 0.010f;
            if (iris != Dark)
                Add(new Vector3(toward, -0.004f, 0.015f), new Vector3(0.060f, 0.074f, 0.025f) * pupil, iris, 0);
            var dark = iris == Dark ? new Vector3(0.052f, 0.068f, 0.026f) : new Vector3(0.038f, 0.054f, 0.024f);
            Add(new Vector3(toward, -0.004f, iris == Dark ? 0.016f : 0.022f), dark * pupil, Dark, 0);
            Add(new Vector3(toward + 0.018f, 0.026f, 0.037f), new Vector3(0.017f, 0.020f, 0.009f), White, 0);
            Add(new Vector3(toward - 0.016f, -0.026f, 0.037f), new Vector3(0.008f, 0.009f, 0.006f), White, 0);
            if (lid.A != 0)
            {
                var tilt = turn * Quaternion.CreateFromAxisAngle(Vector3.UnitZ, side * lidTilt * (MathF.PI / 180));
                sculpture.Add(Part(new Ball(
                    place + Vector3.Transform(new Vector3(0, 0.062f, 0.004f) * size, tilt), new Vector3(0.092f, 0.052f, 0.052f) * size, tilt), lid, 0.8f, bone));
            }

            void Add(Vector3 offset, Vector3 radii, Color32 color, float outline) =>
                sculpture.Add(Part(new Ball(place + Vector3.Transform(offset * size, turn), radii * size, turn), color, outline, bone));
        }
    }

    /// <summary>Gives closed eyes a light colour on dark fur. This runs last, because the fur needs its colours first.</summary>
    public override void Finish(Sculpture sculpture)
    {
        for (var i = 0; i < sculpture.Shapes.Count; i++)
        {
            if (sculpture.Shapes[i] is Tube { Bone: "LidL" or "LidR" } stroke && IsDark(sculpture.ColorAt(sculpture.Bones.Find(bone => bone.Name == stroke.Bone).Position)))
                sculpture.Shapes[i] = stroke with { Color = Light };
        }
    }

    private static bool IsDark(Color32 color) => color.R * 0.3f + color.G * 0.6f + color.B * 0.1f < 80;

    private static Ball Part(Ball ball, Color32 color, float outline, string bone) =>
        ball with { Role = ShapeRole.Part, Bone = bone, Color = color, Outline = outline };

    /// <summary>Moves the bone of that side to the eye and returns its name; null when the model lacks it.</summary>
    private static string? Place(string name, float side, Vector3 place, Sculpture sculpture)
    {
        name += side > 0 ? 'R' : 'L';
        var index = sculpture.Bones.FindIndex(bone => bone.Name == name);
        if (index < 0)
            return null;

        sculpture.Bones[index] = sculpture.Bones[index] with { Position = place };
        return name;
    }
}
