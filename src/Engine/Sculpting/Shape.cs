using System.Numerics;

namespace Engine.Sculpting;

/// <summary>One simple solid of a sculpture.</summary>
public abstract record Shape
{
    public ShapeRole Role { get; init; }
    public Color32 Color { get; init; } = new(255, 255, 255);

    /// <summary>The width over which the shape flows into what was there before it.</summary>
    public float Blend { get; init; } = 0.05f;

    /// <summary>The bone that moves it; empty in things without bones.</summary>
    public string Bone { get; init; } = "";

    /// <summary>How thick a part's outline is, from 0 to 1.</summary>
    public float Outline { get; init; } = 1;

    /// <summary>The colour of a palette that tints a part; the first one, 0, leaves it as it is.</summary>
    public int Trim { get; init; }

    /// <summary>About how far a point lies outside; negative inside.</summary>
    public abstract float Distance(Vector3 point);

    public abstract Bounds Bounds { get; }

    /// <summary>The same shape on the other side of the body.</summary>
    public abstract Shape Mirrored();

    private protected static Vector3 Mirror(Vector3 point) => point with { X = -point.X };
}
