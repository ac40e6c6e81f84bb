using System.Numerics;

namespace Engine.Sculpting;

/// <summary>A pair of glossy eyes on the front of the head.</summary>
[SculptureFeature("Eyes")]
internal sealed class EyeFeature : SculptureFeature
{
    private static readonly Color32 White = new(255, 255, 255);
    private static readonly Color32 Dark = new(32, 22, 26);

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

        foreach (var side in stackalloc[] { 1f, -1f })
        {
            var place = numbers.Length == 2
                ? sculpture.FrontAt(numbers[0] * side, numbers[1])
                : new Vector3(numbers[0] * side, numbers[1], numbers[2]);
            var out3 = Vector3.Normalize(Vector3.Lerp(sculpture.NormalAt(place), Vector3.UnitZ, forward));
            var turn = Rotation.Look(out3, Vector3.UnitY);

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
                    place + Vector3.Transform(new Vector3(0, 0.062f, 0.004f) * size, tilt), new Vector3(0.092f, 0.052f, 0.052f) * size, tilt), lid, 0.8f));
            }

            void Add(Vector3 offset, Vector3 radii, Color32 color, float outline) =>
                sculpture.Add(Part(new Ball(place + Vector3.Transform(offset * size, turn), radii * size, turn), color, outline));
        }
    }

    private static Ball Part(Ball ball, Color32 color, float outline) =>
        ball with { Role = ShapeRole.Part, Bone = "Head", Color = color, Outline = outline };
}
