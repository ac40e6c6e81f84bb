using Engine.Physics;

namespace Game.Match.Abilities;

/// <summary>Asks whether there is a list of colliders, be it empty.</summary>
public sealed partial class IfCollidersNotNull : IfTestNode
{
    [Field] public InputDataPort<List<Collider>> Colliders { get; set; } = new();

    protected override bool IfTest() => AbilityInstance.GetData(Colliders) != null;
}
