/*
 * Turns the state of the SpartanSpearController on the same object into sound, spears and a ground
 * warning. Awake registers Warn as a start handler. Warn creates a sector hint and sets the clock
 * that LateUpdate advances to fill it. OnWave works apart from that clock: it asks the controller
 * for the place of a wave and lays a row of spears across it.
 */
using System.Numerics;
using Game.Match.Arena;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Sound;

namespace Game.Match.Weapons;

/// <summary>Shows the waves of spears, and marks the ground before each of them.</summary>
[Shows<SpartanSpearController>(FadingSeconds = 0.6f)]
[Reusable]
public sealed partial class SpartanSpearRendererController : Behaviour, IWave
{
    [Dependency] private partial GameCore Core { get; }
    [Dependency] private partial MainPlayerHolder MainPlayer { get; }

    /// <summary>Distance in world units between two spears of a row.</summary>
    private const float Spacing = 0.75f;

    private SpartanSpearController _spear = null!;
    private GroundHint? _cone;
    private bool _isFriendly;
    private float _seconds;

    public void OnWave(int wave)
    {
        var spear = _spear.Properties;
        AttackSound.Play(spear.PlayerNetId, SkillCategory.Spear, SoundType.SkillActivate, SceneObject);
        var (center, radius) = _spear.GetWave(wave);
        var across = Vector3.Cross(Vector3.UnitY, spear.Direction);
        // The row is as wide as the wave, and the count is rounded. A radius of 3 gives 6 / 0.75 =
        // 8 spears, and a tiny radius still gives one, in the centre.
        var count = Math.Max((int)MathF.Round(radius * 2 / Spacing), 1);
        for (var i = 0; i < count; i++)
        {
            var shown = Core.SceneObjectFactory.Instantiate<SpartanSpearRenderer>(Transform);
            // Each spear stands in the middle of its share of the width. With 8 spears and a
            // radius of 3, the first is at -0.875 * 3 = -2.625 and the next at -1.875.
            var place = center + across * ((i + 0.5f) / count * 2 - 1) * radius;
            shown.Setup(place, i * 0.37f, spear.PlayerNetId, spear.Rarity);
            ArenaInteractableController.TriggerAround(place, spear.WaveSize / 2);
        }
    }

    protected override void Awake()
    {
        _spear = GetComponent<SpartanSpearController>()!;
        _spear.AddStartHandler(Warn);
    }

    protected override void LateUpdate()
    {
        if (!_cone.Exists())
            return;

        _seconds += Runtime.Current.Time.Delta;
        var spear = _spear.Properties;
        // The clock is negative until the landing tick, so it is cut off at 0 and the fill waits.
        // Half an interval after landing, with ActualWave 0 and 4 waves in total, progress is 0.5
        // / 4 = 0.125.
        var reached = spear.ActualWave + MathF.Max(_seconds, 0) * GameConstants.TicksPerSecond / _spear.TicksBetweenWaves;
        var progress = reached / spear.TotalWaves;
        if (progress < 1)
            _cone.PaintThreat(_isFriendly, ThreatColors.Fill(spear.Damage, progress), progress);
        else
            _cone.Hide();
    }

    private void Warn(SceneObject sceneObject)
    {
        var spear = _spear.Properties;
        var viewer = MainPlayer.Behaviour;
        _isFriendly = viewer.Exists() && Core.RefereeHolder.IsSameTeam(spear.PlayerNetId, viewer.NetId, strongOnly: false);
        _seconds = (GameCore.Tick - _spear.LandingTick) / (float)GameConstants.TicksPerSecond;
        _cone = Core.SceneObjectFactory.Instantiate<GroundHint>(Transform);
        _cone.ShowSector(spear.Origin, Rotation.YawOf(spear.Direction), spear.WaveSize * spear.TotalWaves, spear.Angle);
    }
}
