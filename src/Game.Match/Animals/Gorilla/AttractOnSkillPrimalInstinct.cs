using System.Numerics;
using Engine.Physics;
using Game.Match.Input;
using Game.Match.Instincts;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Platform.Geometry;

namespace Game.Match.Animals;

/// <summary>Pulls enemies to the player, or to a point ahead, when the player's special starts.</summary>
public sealed partial class AttractOnSkillPrimalInstinct : PulsePrimalInstinct, IActiveSkillProgress
{
    [Dependency] private static partial PhysicsWorld Physics { get; }

    private const float DistanceAhead = 1.5f;

    [Field] private AttractTarget _targetPosition = AttractTarget.Center;

    /// <summary>Duration of the pull in seconds.</summary>
    [Field] private float _duration = 0.5f;

    /// <summary>Distance from the point at which the enemies stop, in world units.</summary>
    [Field] private float _delta = 1;

    [Field] private Ease _attractEase = Ease.OutQuad;

    public enum AttractTarget
    {
        Center,
        InFrontOf,
    }

    protected override float EffectScale => 0.15f;

    /// <summary>Also those that other attacks pass: nobody is pulled through a fence or into a rock.</summary>
    protected override int Walls => GameplayHelper.ObstacleHitMask;

    public void SkillStarted(SceneObject user, SkillProfile skillProfile, SpecialGameInput? activeInput)
    {
        if (!IsEnabled || !IsServer)
            return;

        var center = Transform.Position + (_targetPosition == AttractTarget.Center ? Vector3.Zero : Transform.Forward * MeasureWayAhead());
        foreach (var player in FindEnemies())
            Draw(player.GetComponent<MovementController>()!, center);

        Show();
    }

    public void SkillEnd(SceneObject user, SkillProfile? skillProfile, string reason)
    {
    }

    protected override bool IsTarget(PlayerController player) =>
        base.IsTarget(player) && player.GetComponent<GameInventoryController>().Exists() && player.GetComponent<PlayerStatusController>() is not { Status: PlayerStatus.Flying };

    /// <summary>The distance of the point ahead, which does not lie behind a wall.</summary>
    private float MeasureWayAhead() => GameplayHelper.MeasureWay(Walls, Transform.Position, Transform.Forward, DistanceAhead);

    private void Draw(MovementController movement, Vector3 center)
    {
        var isDrawn = movement.IsLockedOriginOnTick(LockOrigin.AttractPrimal, Tick);
        movement.LockMovement(LockOrigin.AttractPrimal, ToTicksFromSeconds(_duration), int.MaxValue);
        if (isDrawn)
            return;

        // An obstacle beside the point ahead may not be between the two players.
        var from = movement.Transform.Position;
        if (Physics.Raycast(from, center - from, Vector3.Distance(from, center), Walls))
            center = Transform.Position;

        var to = center - (center - from).ToDirection() * _delta;
        Tween.Value(from, to, _duration, movement.SyncWarp).Ease(_attractEase).For(movement);
    }
}
