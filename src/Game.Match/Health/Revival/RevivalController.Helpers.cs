/*
 * Chooses who revives a knocked-down player. FindPriest reads the colliders inside the trigger,
 * filters them with CanHelp and returns the earliest arrival, or switches to instant revival
 * through StartInstantRevive and returns null. The caller therefore has to check
 * _isInInstantReviveMode before it takes null to mean that nobody helps.
 */
using Engine.Physics;
using Game.Match.Items;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Health;

public sealed partial class RevivalController
{
    private const string IgnoredTag = "IgnoreLogic";

    private readonly CollisionData[] _collisions = new CollisionData[10];
    private CollisionTriggerController? _trigger;

    /// <summary>Whether any player stands beside the knocked-down player, able to help or not.</summary>
    private bool _hasCompany;

    /// <summary>Finds the teammate who has helped for the longest time. A teammate with a charged defibrillator revives at once.</summary>
    private SceneObject? FindPriest()
    {
        var count = _trigger.Exists() ? _trigger.GetAllInsiderColliderNonAlloc(_collisions, GameplayHelper.PlayerMask) : 0;
        // Counted before the filter, so opponents count too. In rulesets with respawn, company
        // holds the countdown at 1.
        _hasCompany = count > 0;
        CollisionData? first = null;
        foreach (var collision in _collisions.AsSpan(0, count))
        {
            var collider = collision.CollisionCollider;
            if (collider.Tag == IgnoredTag || collider.GetComponent<PlayerController>() is not { } player)
                continue;

            if (!CanHelp(player))
            {
                _trigger!.ResetCollider(collider);
                continue;
            }

            if (player.GetComponent<IInstantRevive>() is { ReadyPercentage: >= 1 } item)
            {
                StartInstantRevive(item);
                return null;
            }

            // A lower tick means an earlier arrival; on equal ticks the one listed first stays.
            if (first is not { } earliest || collision.Tick < earliest.Tick)
                first = collision;
        }

        return first?.CollisionCollider.SceneObject;
    }

    private bool CanHelp(PlayerController player) =>
        Core.RefereeHolder.IsSameTeam(NetId, player.NetId, strongOnly: true)
        && !player.IsGuard
        && player.GetComponent<HealthController>() is { } health
        && !health.IsDead();

    private void StartInstantRevive(IInstantRevive item)
    {
        // Has to be computed before the mode is set, because RevivePercentage then switches to the
        // instant formula. Progress carries over: at 0.5 with 30 ticks to revive, the count starts
        // at 15 and 15 ticks remain.
        _instantReviveTicksCount = (int)MathF.Ceiling(RevivePercentage * item.TicksToRevive);
        _instantReviveTicks = item.TicksToRevive;
        _isInInstantReviveMode = true;
        IsHealing = true;
        if (IsServer)
            item.ServerConsumeInstantRevive();
    }
}
