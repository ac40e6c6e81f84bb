using System.Numerics;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Weapons;

namespace Game.Match.Animals;

/// <summary>Shows a snowball that falls in an arc, and the ground where it will hurt.</summary>
public sealed partial class SnowballProjectileRenderer : BaseAbilityProjectileRenderer
{
    [Dependency] private partial GameCore Core { get; }

    [Field] private GroundHint _damageArea = null!;

    /// <summary>Skill from which the radius of the damage is taken.</summary>
    [Field] private SkillObject _skillProperties = null!;

    [Field] private float _parabolaHeight = 3;

    private float _radius;
    private bool _isSameTeam;

    protected override void OnLaunched()
    {
        _radius = _skillProperties.GetSkillProfile(SkillRarity.None)?.SkillData.Get<float>(NetworkDataType.Radius) ?? 1;
        _isSameTeam = Core.RefereeHolder.IsSameTeam(Properties.MainPlayerNetId, Properties.PlayerNetId, strongOnly: false);
        Fall();
    }

    protected override void OnEnded() => _damageArea.Hide();

    protected override void Update()
    {
        base.Update();
        if (Projectile.ActiveSelf)
            Fall();
    }

    /// <summary>Moves the snowball down, faster and faster, and fills the marked ground.</summary>
    private void Fall()
    {
        Projectile.Transform.LocalPosition = new Vector3(0, _parabolaHeight * (1 - Progress * Progress * Progress), 0);
        _damageArea.ShowCircle(Properties.FinalPosition, _radius);
        _damageArea.PaintThreat(_isSameTeam, ThreatColors.Fill(1, 0.61f, 0.01f, Progress), Progress);
    }
}
