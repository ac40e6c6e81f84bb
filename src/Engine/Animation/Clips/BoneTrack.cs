namespace Engine.Animation;

/// <summary>The way of one bone through a clip, in frames of equal length.</summary>
public sealed record BoneTrack(string Bone, BonePose[] Frames);
