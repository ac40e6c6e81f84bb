using System.Numerics;
using Engine.Physics;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Weapons;
using Game.Platform.Objects;

namespace Game.Match.Bots;

/// <summary>Notices, for a bot, what is about to hurt it where it stands.</summary>
public sealed partial class BotHazards(PlayerBotController bot)
{
    [Dependency] private static partial PhysicsWorld Physics { get; }

    private const float ReachOfBombs = 1.5f;

    private static readonly string[] Tags = ["TimeBomb", "Trap", "FireArea"];

    private readonly Collider[] _found = new Collider[50];
    private readonly int _projectiles = LayerMask.Of("Projectile");

    /// <summary>What the bot stood in when it last looked.</summary>
    public Vector3? DamageablePosition { get; private set; }

    /// <summary>Whether the bot notices that it stands in somebody else's bomb, trap or fire. Healthy ones do not care, and none looks all the time.</summary>
    public bool CheckIfInDamageableRange()
    {
        if (GameCore.GameRandom.NextDouble() > bot.BotProfile.CheckInsideDamageArea || bot.Health.CurrentHealthPercent > bot.BotProfile.RunFromBombHealthThreshold)
            return false;

        DamageablePosition = FindHazard();
        return DamageablePosition != null;
    }

    /// <summary>Something will go off at a place.</summary>
    public bool CheckPointInsideBombRange(Vector3 point)
    {
        var count = Physics.OverlapSphere(point, ReachOfBombs, _found, _projectiles);
        foreach (var collider in _found.AsSpan(0, count))
        {
            if (collider.GetComponent<ICollisionCheckerInterface>() is { } attack && attack.CollideWithPoint(point))
                return true;
        }

        return false;
    }

    private Vector3? FindHazard()
    {
        if (bot.GetComponent<Collider>() is not { } body)
            return null;

        foreach (var tag in Tags)
        {
            var hazards = SceneObjectContainer.GetSceneObjectsWithTag(tag);
            for (var i = 0; i < hazards.Count; i++)
            {
                var hazard = hazards[i];
                if (hazard.GetComponent<ICollisionCheckerInterface>() is { } attack && attack.CollidingWithCollider(body)
                    && (hazard.GetComponent<IPlayerOwner>() is not { } owned || owned.GetOwnerId() != bot.Player.NetId))
                    return hazard.Transform.Position;
            }
        }

        return null;
    }
}
