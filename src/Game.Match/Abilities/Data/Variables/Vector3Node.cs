using System.Numerics;

namespace Game.Match.Abilities;

/// <summary>A vector that steps write and read.</summary>
public sealed partial class Vector3Node : DataNode<Vector3>;
