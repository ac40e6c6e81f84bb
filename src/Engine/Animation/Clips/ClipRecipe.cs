using System.Numerics;
using Engine.Sculpting;

namespace Engine.Animation;

/// <summary>A clip as it is written: a few poses at certain times, and what happens between and on top of them.</summary>
public sealed class ClipRecipe
{
    /// <summary>Whose bones the clip moves.</summary>
    public Skeleton Skeleton { get; init; } = new();

    public float Length { get; set; } = 1;
    public bool Loops { get; set; }

    /// <summary>The keys tell only the first half; the second half is their mirror image.</summary>
    public bool Mirrors { get; set; }

    /// <summary>The height of the hips is as written, instead of counting from where the feet touch the floor.</summary>
    public bool Floats { get; set; }

    public List<PoseKey> Keys { get; } = [];
    public List<PoseCurve> Curves { get; } = [];
    public List<PoseWave> Waves { get; } = [];

    /// <summary>How much later than the rest of the body a bone moves, as a share of the clip.</summary>
    public Dictionary<string, float> Delays { get; } = [];

    public List<ClipEvent> Events { get; } = [];
}
