using System.Numerics;

namespace Engine.Sculpting;

/// <summary>One simple solid shape of a sculpture.</summary>
public abstract record Shape
{
    public ShapeRole Role { get; init; }
    public Color32 Color { get; init; } = new(255, 255, 255);

    /// <summary>The width of the smooth transition to the shapes that were added before, in model units.</summary>
    public float Blend { get; init; } = 0.05f;

    /// <summary>The bone that moves the shape; empty in models without bones.</summary>
    public string Bone { get; init; } = "";

    /// <summary>The thickness of a part's outline, from 0 to 1.</summary>
    public float Outline { get; init; } = 1;

    /// <summary>The index of the palette colour by which a part is tinted; 0 leaves the part as it is.</summary>
    public int Trim { get; init; }

    /// <summary>The approximate distance of a point from the surface; negative inside.</summary>
    public abstract float Distance(Vector3 point);

    public abstract Bounds Bounds { get; }

    /// <summary>The same shape on the other side of the body.</summary>
    public abstract Shape Mirrored();

    private protected static Vector3 Mirror(Vector3 point) => point with { X = -point.X };
}
