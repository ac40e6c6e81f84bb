namespace Game.Match.Abilities;

/// <summary>Takes away from what protects the player.</summary>
public sealed partial class RemoveShieldNode : ShieldNode
{
    protected override int TransformAmount(int amount) => -amount;
}
