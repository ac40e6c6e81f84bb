using Game.Match.Movement;

namespace Game.Match.Instincts;

/// <summary>Lets what throws its owner back throw him forward.</summary>
public sealed partial class InvertSelfKnockbackPrimalInstinct : PrimalInstinct
{
    public override void Enable()
    {
        base.Enable();
        GetComponent<SelfKnockbackController>()!.InvertDirection = false;
    }
}
