using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>Shows a thrown bomb to players.</summary>
[Shows<TimeBombInflictDamageController>(FadingSeconds = 2.5f)]
[Reusable]
public sealed partial class TimeBombRendererController : ThrownRendererController
{
    private TimeBombInflictDamageController _bomb = null!;

    public override void OnExplode()
    {
        base.OnExplode();
        if (!Renderer.Exists())
            return;

        var bomb = _bomb.TimeBombProperties;
        Core.SceneObjectFactory.Instantiate<TimeBombParticle>(Transform).Explode(Transform.Position, bomb.Damage, bomb.PlayerNetId, (SkillRarity)bomb.Rarity == SkillRarity.Unique, bomb.VisualEffectWeapons);
    }

    protected override void AwakeCallback()
    {
        _bomb = GetComponent<TimeBombInflictDamageController>()!;
        _bomb.AddStartHandler(Initialize);
    }

    protected override void OnInitialized()
    {
        var bomb = _bomb.TimeBombProperties;
        Show(_bomb.RendererTemplate, bomb.PlayerNetId, bomb.Origin, bomb.Target, bomb.Target, bomb.Radius, bomb.SpawnTick, bomb.ExplosionTick);
    }
}
