using System.Numerics;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Geometry;

namespace Game.Match.Bots;

/// <summary>Tells a bot how far beside its target to shoot. Players are missed at first; the longer nobody has hurt one of them, the closer the shots, until they hit.</summary>
[Reusable]
public sealed partial class BotAiming(PlayerBotController bot)
{
    /// <summary>By how many degrees a shot goes past somebody who is only to be warned.</summary>
    private const float WarningAngle = 30;

    /// <summary>Nobody shoots past a player by more than that.</summary>
    private const float WidestAngle = 60;

    /// <summary>From so far away, a shot passes a player by what its angle says.</summary>
    private const float FewSteps = 5;

    /// <summary>What passes somebody closer than that hits him.</summary>
    private const float Girth = 0.6f;

    /// <summary>Whoever is nearer is hit by a blow, wherever it goes.</summary>
    private const float ArmsLength = 4;

    /// <summary>The same for all that is shot or thrown, by those who miss on purpose. Whoever only aims badly may hit.</summary>
    private const float BarrelsLength = 2;

    /// <summary>How fast a shot is that does not say so, such as a bomb.</summary>
    private const float UsualSpeed = 20;

    private const float LeastMiss = 0.2f;
    private const float MostMiss = 3;

    /// <summary>Once so few of all players are left, each of them becomes more dangerous: the fewer, the more.</summary>
    private const float ShareOfLast = 0.25f;

    /// <summary>Shots come closer late, and then fast: whoever is to be missed is missed.</summary>
    private const float Suddenness = 4;

    private static readonly InventorySlotType[] Weapons = [InventorySlotType.FirstWeapon, InventorySlotType.SecondWeapon, InventorySlotType.ThirdWeapon];

    private static RandomSource Random => GameCore.GameRandom;

    private BotProfileConfig Profile => bot.BotProfile;

    private Vector3 Position => bot.Transform.Position;

    /// <summary>How much bots still spare a player: less and less, if he only ever runs away.</summary>
    public float GetMercy(SceneObject player) => float.Lerp(1, Profile.AttackHarmlessPlayerMercy, bot.Sight.GetHarmlessness(player));

    /// <summary>How many milliseconds late the bot sees its target. Less than 0 is how far ahead of a player it aims: for as long as the shot will take.</summary>
    public int GetPast(SceneObject target, NetworkData shot)
    {
        if (PlayerBotController.CheckTargetIsBot(target))
            return Profile.AttackBotPastInMillisec;

        if (Profile.AttackPlayerPastInMillisec >= 0)
            return (int)(Profile.AttackPlayerPastInMillisec * GetMercy(target));

        var speed = shot.TryGet<float>(NetworkDataType.Speed, out var own) && own > 0 ? own : UsualSpeed;
        var delay = GameConstants.InputDelay / (float)GameConstants.TicksPerSecond + Vector3.Distance(target.Transform.Position, Position) / speed;
        return Math.Max(Profile.AttackPlayerPastInMillisec, (int)(-1000 * delay));
    }

    /// <summary>How far to the left a shot is to pass its target.</summary>
    /// <param name="target">Who it is.</param>
    /// <param name="aim">The way to where the bot sees him.</param>
    /// <param name="shot">How far around its way it does harm.</param>
    public float DrawMiss(SceneObject target, Vector3 aim, NetworkData shot) => PlayerBotController.CheckTargetIsBot(target)
        ? DrawSide() * Deviate(Random.Range(Profile.AttackBotMinAngleError, Profile.AttackBotAngleError), aim.Length())
        : DrawMissOfPlayer(target, aim, shot) * GetMercy(target);

    /// <summary>The shot is to miss, but it would hit whoever is so near, wherever it goes.</summary>
    public bool WouldHitAnyway(float miss, SkillCategory style, float distance) => MathF.Abs(miss) > Girth && !bot.Player.IsChild && distance < style switch
    {
        SkillCategory.RoundMelee => float.MaxValue,
        SkillCategory.Melee => ArmsLength,
        _ => Profile.AttackPlayerPatienceInSec > 0 ? BarrelsLength : 0,
    };

    private static int DrawSide() => Random.Next(2) == 0 ? -1 : 1;

    /// <summary>How far an angle in degrees leads away from the straight way.</summary>
    private static float Deviate(float angle, float distance) => MathF.Tan(float.DegreesToRadians(angle)) * distance;

    /// <summary>Behind him, the farther away the more he is hurt, and the closer the longer nobody has hurt him.</summary>
    private float DrawMissOfPlayer(SceneObject player, Vector3 aim, NetworkData shot)
    {
        var wounds = GetWounds(player);
        var angle = bot.Sight.IsSpared(player)
            ? WarningAngle
            : Random.Range(Profile.AttackPlayerMinAngleError, Profile.AttackPlayerAngleError) * float.Lerp(1, Profile.AttackPlayerAngleErrorMultiplier, wounds);

        // Creatures that a player leads spare nobody.
        if (bot.Player.IsChild)
            return DrawSide() * Deviate(angle, aim.Length());

        if (Profile.AttackPlayerPatienceInSec > 0)
        {
            var (unhurt, patience) = (bot.Sight.GetSecondsUnhurt(player), GetPatience(player, wounds));
            angle = unhurt < patience ? angle * (1 - MathF.Pow(unhurt / patience, Suddenness)) : 0;
        }

        // From afar less: whoever keeps away is in as much danger as whoever comes close.
        var way = player.Transform.Position - Position;
        var miss = Deviate(MathF.Min(angle, WidestAngle), FewSteps) * Math.Clamp(FewSteps / way.Length(), LeastMiss, MostMiss);
        if (miss > Girth)
            miss += shot.Get<float>(NetworkDataType.Radius) + Deviate(shot.Get<short>(NetworkDataType.Angle) / 2f, way.Length());

        return miss * (MathF.Sign(way.X * aim.Z - way.Z * aim.X) is var behind and not 0 ? behind : DrawSide());
    }

    /// <summary>How much of his health a player misses that his med-kits will not give back.</summary>
    private static float GetWounds(SceneObject player)
    {
        if (player.GetComponent<HealthController>() is not { } health || player.GetComponent<GameInventoryController>() is not { } inventory)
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

    /// <summary>For how many seconds nobody has to hurt a player until no shot is to miss him: the worse he is off, the longer, and the fewer are left and the better he is armed, the shorter.</summary>
    private float GetPatience(SceneObject player, float wounds)
    {
        // Half of one's health hardly counts: nobody shall feel safe before he is nearly beaten.
        var patience = float.Lerp(Profile.AttackPlayerPatienceInSec, Profile.AttackHurtPlayerPatienceInSec, wounds * wounds * wounds);
        return patience * MathF.Min(bot.Combat.ShareLeft / ShareOfLast, 1) / (1 + CountGoldenWeapons(player) / (float)Weapons.Length);
    }
}
