using System.Numerics;
using Engine.Sculpting;

namespace Engine.Animation;

/// <summary>A clip as its author writes it: a few key poses, the easing between them, and curves and waves on top.</summary>
public sealed class ClipRecipe
{
    /// <summary>The skeleton whose bones the clip moves.</summary>
    public Skeleton Skeleton { get; init; } = new();

    public float Length { get; set; } = 1;
    public bool Loops { get; set; }

    /// <summary>Whether the keys describe only the first half, and the second half is its mirror image, as in a walk.</summary>
    public bool Mirrors { get; set; }

    /// <summary>Whether the hips keep the written height; otherwise their height is corrected so that the feet touch the floor.</summary>
    public bool Floats { get; set; }

    public List<PoseKey> Keys { get; } = [];
    public List<PoseCurve> Curves { get; } = [];
    public List<PoseWave> Waves { get; } = [];

    /// <summary>How much later than the rest of the body each bone moves, as a share of the clip's length.</summary>
    public Dictionary<string, float> Delays { get; } = [];

    public List<ClipEvent> Events { get; } = [];
}
