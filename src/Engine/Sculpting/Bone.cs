using System.Numerics;

namespace Engine.Sculpting;

/// <summary>A joint: its name, the one it hangs on, and its place in the resting model. At rest no bone is turned.</summary>
public readonly record struct Bone(string Name, string Parent, Vector3 Position);
