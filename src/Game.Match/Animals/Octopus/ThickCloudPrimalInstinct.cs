using Game.Match.Effects;
using Game.Match.Instincts;

namespace Game.Match.Animals;

/// <summary>Primal instinct of the octopus: enemies in the ink take more damage, and still do for a while after they have left it.</summary>
public sealed partial class ThickCloudPrimalInstinct : PrimalInstinct
{
    [Field] private float _defenseDown = -0.25f;
    [Field] private float _duration = 2;

    public override void Enable()
    {
        base.Enable();
        if (!IsServer || GetComponent<InkBlobController>() is not { } ink)
            return;

        ink.OnApplyForPrimal = victim => Affect(victim.SceneObject, DefenseDown, _defenseDown, null, EffectType.DefenseDown);
        ink.OnEndForPrimal += status => status.AddTicksToDuration(ToTicksFromSeconds(_duration));
    }
}
