using System.Numerics;
using Engine.Physics;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Geometry;

namespace Game.Match.Weapons;

/// <summary>Draws on the ground before a player where his aimed skill will strike.</summary>
[Shows<PlayerController>]
public sealed partial class SkillHintController : GameBehaviour, IHintWeapon
{
    [Dependency] private partial GameCore Core { get; }
    [Dependency] private partial PhysicsWorld Physics { get; }

    /// <summary>It begins before the animal, not below it.</summary>
    private const float FirstDistance = 0.6f;

    private const float NarrowestSector = 6;

    private static readonly Color Ready = new(1, 1, 1, 0.85f);
    private static readonly Color Waiting = new(0.45f, 0.47f, 0.55f, 0.6f);
    private static readonly Color Cancelled = new(1, 0.3f, 0.3f, 0.6f);

    private GroundHint? _way;
    private GroundHint? _target;

    public void ShowHint(SkillProfile profile, SkillHintProperties properties)
    {
        _way = Keep(_way);
        _target = Keep(_target);
        var color = properties.IsCancelling ? Cancelled : properties.CanUse ? Ready : Waiting;
        _way.Paint(color);
        _target.Paint(color);
        if (!Show(profile.SkillData, properties, _way, _target))
            HideAllHints();
    }

    public void HideAllHints()
    {
        if (_way.Exists())
            _way.Hide();
        if (_target.Exists())
            _target.Hide();
    }

    public void HideHint(SkillCategory category, SkillSubCategory subCategory) => HideAllHints();

    protected override void OnDestroy()
    {
        if (_way.Exists())
            _way.SceneObject.Destroy();
        if (_target.Exists())
            _target.SceneObject.Destroy();

        base.OnDestroy();
    }

    private GroundHint Keep(GroundHint? hint) => hint.Exists() ? hint : Core.SceneObjectFactory.Instantiate<GroundHint>();

    /// <returns>False for what strikes nowhere in particular.</returns>
    private bool Show(NetworkData data, SkillHintProperties properties, GroundHint way, GroundHint target)
    {
        var push = MathF.Min(properties.Direction.Length(), 1);
        if (push == 0)
            return false;

        var origin = Transform.Position;
        var ahead = Vector2.Normalize(properties.Direction).ToVector3();
        var yaw = Rotation.YawOf(ahead);
        var range = data.Get<float>(NetworkDataType.Range);
        var radius = data.Get<float>(NetworkDataType.Radius);
        var angle = data.Get<short>(NetworkDataType.Angle);
        switch (properties.SkillUsageStyle)
        {
            case SkillCategory.Bomb or SkillCategory.FocusThrow or SkillCategory.ArrowRain:
                var distance = properties.SkillUsageStyle == SkillCategory.Bomb ? Clip(origin, ahead, range * push, GameplayHelper.ObstacleMask) : range * push;
                way.ShowLine(origin + ahead * FirstDistance, yaw, MathF.Max(distance - FirstDistance, 0.1f), 0.16f);
                target.ShowCircle(origin + ahead * distance, radius);
                return true;
            case SkillCategory.BombRoll:
                var rolled = Clip(origin, ahead, range, GameplayHelper.ObstacleHitMask);
                way.ShowLine(origin + ahead * FirstDistance, yaw, rolled - FirstDistance, 0.8f);
                target.ShowCircle(origin + ahead * rolled, radius);
                return true;
            case SkillCategory.RoundMelee:
                way.Hide();
                target.ShowCircle(origin, range);
                return true;
            case SkillCategory.Gun or SkillCategory.MachineGun or SkillCategory.Spear or SkillCategory.Spartan when angle >= NarrowestSector:
                way.Hide();
                target.ShowSector(origin, yaw, Clip(origin, ahead, range, GameplayHelper.ObstaclesProjectileHitMask), angle);
                return true;
            case SkillCategory.Special when radius > 0:
                way.Hide();
                target.ShowCircle(origin + ahead * range * push, radius);
                return true;
            case var _ when range > 0:
                target.Hide();
                way.ShowLine(origin + ahead * FirstDistance, yaw, Clip(origin, ahead, range, GameplayHelper.ObstaclesProjectileHitMask) - FirstDistance, Math.Clamp(radius * 2, 0.5f, 1.4f));
                return true;
            default:
                return false;
        }
    }

    private float Clip(Vector3 origin, Vector3 ahead, float distance, int mask) =>
        distance > 0 && Physics.Raycast(origin, ahead, out var hit, distance, mask) ? MathF.Max(hit.Distance, FirstDistance + 0.1f) : distance;
}
