using Game.Match.Movement;

namespace Game.Match.Instincts;

/// <summary>Reverses the recoil of its owner's weapons, so that it pushes the owner forward.</summary>
public sealed partial class InvertSelfKnockbackPrimalInstinct : PrimalInstinct
{
    public override void Enable()
    {
        base.Enable();
        GetComponent<SelfKnockbackController>()!.InvertDirection = false;
    }
}
