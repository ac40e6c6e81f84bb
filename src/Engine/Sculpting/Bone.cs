using System.Numerics;

namespace Engine.Sculpting;

/// <summary>A bone of a model: its name, its parent, and its position in the rest pose, in which no bone is rotated.</summary>
public readonly record struct Bone(string Name, string Parent, Vector3 Position);
