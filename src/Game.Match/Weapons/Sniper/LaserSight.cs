using System.Numerics;
using Engine.Physics;
using Engine.Rendering;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Visibility;
using Game.Platform.Geometry;

namespace Game.Match.Weapons;

/// <summary>Shows all players the aim of a weapon with a laser, so that its target is warned.</summary>
[Shows<PlayerController>]
public sealed partial class LaserSight : GameBehaviour, IAimWeapon
{
    [Dependency] private partial AssetDatabase Assets { get; }
    [Dependency] private partial VisibleObstacles Obstacles { get; }
    [Dependency] private partial MainPlayerHolder MainPlayer { get; }

    /// <summary>Height in world units at which the beam leaves the weapon.</summary>
    private const float Height = 0.55f;
    private const float FirstDistance = 1.3f;

    /// <summary>
    /// Seconds without an update after which the beam disappears. Updates come several times a second, but none for a player who is out of sight.
    /// </summary>
    private const float SecondsWithoutUpdate = 0.7f;

    private VisibilityController _visibility = null!;
    private LineRenderer? _beam;
    private Vector3 _ahead;
    private float _range;
    private float _secondsLeft;

    void IAimWeapon.UpdateAimRotation(SkillProfile skillProfile, Vector2 dir, bool isCancelling)
    {
        var isShown = !isCancelling && skillProfile.SkillData.Get<bool>(NetworkDataType.HasLaser);
        _ahead = dir.ToVector3().ToDirection();
        _range = skillProfile.SkillData.Get<float>(NetworkDataType.Range);
        _secondsLeft = isShown && _ahead != Vector3.Zero ? SecondsWithoutUpdate : 0;
    }

    void IAimWeapon.StopAimRotation() => _secondsLeft = 0;

    void IAimWeapon.StopAimRotationImmediately() => _secondsLeft = 0;

    protected override void AwakeCallback() => _visibility = GetComponent<VisibilityController>()!;

    protected override void LateUpdate()
    {
        _secondsLeft -= Runtime.Current.Time.Delta;
        var isShown = _secondsLeft > 0 && !_visibility.IsDead && MainPlayer.VisibilityHolder.CanSee(_visibility);
        if (isShown && !_beam.Exists())
            _beam = Assets.Load<SceneObject>("LaserBeam")!.Instantiate(SceneObject).GetComponent<LineRenderer>();

        if (!_beam.Exists())
            return;

        _beam.Enabled = isShown;
        if (isShown)
            Point(_beam);
    }

    /// <summary>Draws the beam up to the first obstacle or animal.</summary>
    private void Point(LineRenderer beam)
    {
        var from = SceneObject.FindDrawnPlace().Position + Vector3.UnitY * Height + _ahead * FirstDistance;
        var reach = MathF.Max(_range - FirstDistance, 0);
        if (Obstacles.Raycast(from, _ahead, out var hit, reach, GameplayHelper.CombineMask(GameplayHelper.ObstaclesProjectileHitMask, GameplayHelper.PlayerDamageMask), TriggerQuery.Ignore))
            reach = hit.Distance;

        beam.PositionCount = 2;
        beam.SetPosition(0, from);
        beam.SetPosition(1, from + _ahead * reach);
    }
}
