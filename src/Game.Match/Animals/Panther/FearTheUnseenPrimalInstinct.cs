using Game.Match.Effects;
using Game.Match.Instincts;
using Game.Match.Status;

namespace Game.Match.Animals;

/// <summary>Primal instinct of the panther: players that it hits with its leap take more damage for a while.</summary>
public sealed partial class FearTheUnseenPrimalInstinct : PrimalInstinct
{
    [Field] private float _defenseDown = -0.25f;
    [Field] private float _durationDefenseDown = 4;

    public override void Enable()
    {
        base.Enable();
        if (IsServer)
            GetComponent<HideAndPounceController>()!.OnHitPlayer += Frighten;
    }

    private void Frighten(StatusSystem victim) =>
        Affect(victim.SceneObject, DefenseDown, _defenseDown, ToTicksFromSeconds(_durationDefenseDown), EffectType.DefenseDown);
}
