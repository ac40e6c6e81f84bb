using Game.Match.Instincts;

namespace Game.Match.Animals;

/// <summary>Lets the hippo's birds leave a trail of wind.</summary>
public sealed partial class SpeedFlowControlPrimalInstinct : PrimalInstinct
{
    public override void Enable()
    {
        base.Enable();
        if (IsServer)
            GetComponent<OxPeckerSpawnController>()!.OnSpawnMinionCallback += static bird => bird.GetComponent<SpeedFlowPrimalInstinct>()?.Enable();
    }
}
