using System.Numerics;
using Engine.Physics;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Weapons;
using Game.Platform.Objects;

namespace Game.Match.Bots;

/// <summary>Detects bombs, traps and fires that threaten a bot.</summary>
[Reusable]
public sealed partial class BotHazards(PlayerBotController bot)
{
    private static readonly string[] Tags = ["TimeBomb", "Trap", "FireArea"];

    /// <summary>Position of the hazard that the last check found.</summary>
    public Vector3? DamageablePosition { get; private set; }

    /// <summary>
    /// True if the bot notices that it stands in the range of another player's bomb,
    /// trap or fire. Healthy bots ignore them, and each check happens only by chance.
    /// </summary>
    public bool CheckIfInDamageableRange()
    {
        if (GameCore.GameRandom.NextDouble() > bot.BotProfile.CheckInsideDamageArea || bot.Health.CurrentHealthPercent > bot.BotProfile.RunFromBombHealthThreshold)
            return false;

        DamageablePosition = FindHazard();
        return DamageablePosition != null;
    }

    /// <summary>True if a bomb, trap or fire threatens this point.</summary>
    public static bool CheckPointInsideBombRange(Vector3 point) => Find(point, static (attack, _, point) => attack.CollideWithPoint(point)).Exists();

    private static SceneObject? Find<T>(T what, Func<ICollisionCheckerInterface, SceneObject, T, bool> isDangerous)
    {
        foreach (var tag in Tags)
        {
            var hazards = SceneObjectContainer.GetSceneObjectsWithTag(tag);
            for (var i = 0; i < hazards.Count; i++)
            {
                if (hazards[i].GetComponent<ICollisionCheckerInterface>() is { } attack && isDangerous(attack, hazards[i], what))
                    return hazards[i];
            }
        }

        return null;
    }

    private static bool Threatens(ICollisionCheckerInterface attack, SceneObject hazard, (Collider Body, uint NetId) bot) =>
        attack.CollidingWithCollider(bot.Body) && (hazard.GetComponent<IPlayerOwner>() is not { } owned || owned.GetOwnerId() != bot.NetId);

    private Vector3? FindHazard() =>
        bot.GetComponent<Collider>() is { } body && Find((body, bot.Player.NetId), Threatens) is var hazard && hazard.Exists() ? hazard.Transform.Position : null;
}
