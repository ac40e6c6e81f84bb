using System.Numerics;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Geometry;

namespace Game.Match.Bots;

/// <summary>
/// Decides how far a bot's shots miss their target. Shots at a player miss at
/// first. The longer the player stays unhurt, the closer they come, until they hit.
/// </summary>
[Reusable]
public sealed partial class BotAiming(PlayerBotController bot)
{
    /// <summary>Angle in degrees by which a warning shot misses its target.</summary>
    private const float WarningAngle = 30;

    /// <summary>Maximum angle in degrees by which a shot at a player misses.</summary>
    private const float WidestAngle = 60;

    /// <summary>Distance in world units at which a shot misses a player by its full angle. From farther away the angle shrinks.</summary>
    private const float FullAngleDistance = 5;

    /// <summary>Half the width of an animal, in world units. A shot that passes closer than this hits.</summary>
    private const float AnimalRadius = 0.6f;

    /// <summary>Distance in world units below which a melee attack hits, wherever it is aimed.</summary>
    private const float MeleeDistance = 4;

    /// <summary>
    /// Distance in world units below which a shot or throw hits, wherever it is aimed.
    /// Only for bots that miss on purpose; a bot that merely aims badly may hit.
    /// </summary>
    private const float PointBlankDistance = 2;

    /// <summary>Speed of shots without one of their own, such as bombs, in world units per second.</summary>
    private const float DefaultShotSpeed = 20;

    private const float LeastMiss = 0.2f;
    private const float MostMiss = 3;

    /// <summary>Once this share of all players is left, bots become more dangerous to each of them, and more so with every player who dies.</summary>
    private const float LastPlayersShare = 0.25f;

    /// <summary>Exponent of the curve by which misses shrink while a player stays unhurt. A higher value keeps them wide for longer.</summary>
    private const float MissCurveExponent = 4;

    private static readonly InventorySlotType[] Weapons = [InventorySlotType.FirstWeapon, InventorySlotType.SecondWeapon, InventorySlotType.ThirdWeapon];

    private static RandomSource Random => GameCore.GameRandom;

    private BotProfileConfig Profile => bot.BotProfile;

    private Vector3 Position => bot.Transform.Position;

    /// <summary>How much bots spare a player, from 1 down to the profile's minimum for players who only run away.</summary>
    public float GetMercy(SceneObject player) => float.Lerp(1, Profile.AttackHarmlessPlayerMercy, bot.Sight.GetHarmlessness(player));

    /// <summary>
    /// Delay in milliseconds with which the bot sees its target. Below 0 it
    /// aims ahead of a player instead, by the time that the shot will take.
    /// </summary>
    public int GetPast(SceneObject target, NetworkData shot)
    {
        if (PlayerBotController.CheckTargetIsBot(target))
            return Profile.AttackBotPastInMillisec;

        if (Profile.AttackPlayerPastInMillisec >= 0)
            return (int)(Profile.AttackPlayerPastInMillisec * GetMercy(target));

        var speed = shot.TryGet<float>(NetworkDataType.Speed, out var own) && own > 0 ? own : DefaultShotSpeed;
        var delay = GameConstants.InputDelay / (float)GameConstants.TicksPerSecond + Vector3.Distance(target.Transform.Position, Position) / speed;
        return Math.Max(Profile.AttackPlayerPastInMillisec, (int)(-1000 * delay));
    }

    /// <summary>Returns the distance by which a shot is to miss its target to the left, in world units.</summary>
    /// <param name="target">The target.</param>
    /// <param name="aim">Way from the bot to where it sees the target.</param>
    /// <param name="shot">Data of the shot, with the radius in which it does damage.</param>
    public float DrawMiss(SceneObject target, Vector3 aim, NetworkData shot) => PlayerBotController.CheckTargetIsBot(target)
        ? DrawSide() * Deviate(Random.Range(Profile.AttackBotMinAngleError, Profile.AttackBotAngleError), aim.Length())
        : DrawMissOfPlayer(target, aim, shot) * GetMercy(target);

    /// <summary>True if the shot is meant to miss, but would hit at this distance wherever it is aimed.</summary>
    public bool WouldHitAnyway(float miss, SkillCategory style, float distance) => MathF.Abs(miss) > AnimalRadius && !bot.Player.IsChild && distance < style switch
    {
        SkillCategory.RoundMelee => float.MaxValue,
        SkillCategory.Melee => MeleeDistance,
        _ => Profile.AttackPlayerPatienceInSec > 0 ? PointBlankDistance : 0,
    };

    private static int DrawSide() => Random.Next(2) == 0 ? -1 : 1;

    /// <summary>Distance in world units by which an angle in degrees deviates from a straight line.</summary>
    private static float Deviate(float angle, float distance) => MathF.Tan(float.DegreesToRadians(angle)) * distance;

    /// <summary>
    /// Returns the miss distance for a player, on the side behind a moving one.
    /// It grows with the player's wounds and shrinks while they stay unhurt.
    /// </summary>
    private float DrawMissOfPlayer(SceneObject player, Vector3 aim, NetworkData shot)
    {
        var wounds = GetWounds(player);
        var angle = bot.Sight.IsSpared(player)
            ? WarningAngle
            : Random.Range(Profile.AttackPlayerMinAngleError, Profile.AttackPlayerAngleError) * float.Lerp(1, Profile.AttackPlayerAngleErrorMultiplier, wounds);

        // Minions of an animal do not spare anyone.
        if (bot.Player.IsChild)
            return DrawSide() * Deviate(angle, aim.Length());

        if (Profile.AttackPlayerPatienceInSec > 0)
        {
            var (unhurt, patience) = (bot.Sight.GetSecondsUnhurt(player), GetPatience(player, wounds));
            angle = unhurt < patience ? angle * (1 - MathF.Pow(unhurt / patience, MissCurveExponent)) : 0;
        }

        // The miss distance shrinks from afar, so that keeping away is as dangerous as coming close.
        var way = player.Transform.Position - Position;
        var miss = Deviate(MathF.Min(angle, WidestAngle), FullAngleDistance) * Math.Clamp(FullAngleDistance / way.Length(), LeastMiss, MostMiss);
        if (miss > AnimalRadius)
            miss += shot.Get<float>(NetworkDataType.Radius) + Deviate(shot.Get<short>(NetworkDataType.Angle) / 2f, way.Length());

        return miss * (MathF.Sign(way.X * aim.Z - way.Z * aim.X) is var behind and not 0 ? behind : DrawSide());
    }

    /// <summary>Share of the player's health that is missing and that their med-kits cannot restore; 0 while a team mate can help them up.</summary>
    private static float GetWounds(SceneObject player)
    {
        if (player.GetComponent<HealthController>() is not { } health || player.GetComponent<GameInventoryController>() is not { } inventory || BotSight.HasStandingMate(player))
            return 0;

        return MathF.Max(0, 1 - health.CurrentHealthPercent - HealedBy(InventorySlotType.FirstMedKit) - HealedBy(InventorySlotType.SecondMedKit));

        float HealedBy(InventorySlotType slot) => (inventory.GetSkillInSlot(slot)?.SkillData.Get<short>(NetworkDataType.Heal) ?? 0) / 100f;
    }

    private static int CountGoldenWeapons(SceneObject player)
    {
        var count = 0;
        foreach (var slot in Weapons)
            count += player.GetComponent<GameInventoryController>()?.GetSkillInSlot(slot) is { Rarity: >= SkillRarity.Legendary } ? 1 : 0;

        return count;
    }

    /// <summary>
    /// Seconds without a wound after which shots no longer miss the player. More for
    /// a wounded player, fewer for a well-armed one and when few players are left.
    /// </summary>
    private float GetPatience(SceneObject player, float wounds)
    {
        // Losing half of the health hardly counts, so that players do not feel safe until they are nearly beaten.
        var patience = float.Lerp(Profile.AttackPlayerPatienceInSec, Profile.AttackHurtPlayerPatienceInSec, wounds * wounds * wounds);
        return patience * MathF.Min(bot.Combat.ShareLeft / LastPlayersShare, 1) / (1 + CountGoldenWeapons(player) / (float)Weapons.Length);
    }
}
