using System.Numerics;

namespace Engine.Sculpting;

/// <summary>A named place on a bone to which weapons, hats and effects are attached.</summary>
public readonly record struct Socket(string Name, string Bone, Vector3 Position, Vector3 Turn);
