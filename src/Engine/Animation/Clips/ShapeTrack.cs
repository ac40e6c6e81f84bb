namespace Engine.Animation;

/// <summary>The weight of one blend shape through a clip, in frames of equal length.</summary>
public sealed record ShapeTrack(string Shape, float[] Frames);
