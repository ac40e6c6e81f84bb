using System.Numerics;

namespace Game.Match.Abilities;

/// <summary>A referenced vector.</summary>
public sealed partial class ReferenceVector3Node : GetReferenceNode<Vector3>;
