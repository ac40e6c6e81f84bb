using System.Numerics;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Geometry;

namespace Game.Match.Bots;

/// <summary>Judges when a bot's special is of use, and uses it as a player's thumb would.</summary>
[Reusable]
public sealed partial class BotSpecial(PlayerBotController bot)
{
    /// <summary>A shorter way is not worth a dash.</summary>
    private const float LongWay = 4;

    /// <summary>A target so far beside the line of a strike is still hit.</summary>
    private const float Width = 0.9f;

    public bool IsReady => bot.Inventory.CanUseSkill(InventorySlotType.Special);

    /// <summary>The bot has some way to go.</summary>
    public bool IsOnTheWay => bot.Path.HasPath && bot.Path.DistanceToTarget() > LongWay;

    /// <summary>The bot is almost with a member of its team who needs help, and must not leave again.</summary>
    public bool IsNeeded => bot.Rescue.DistanceToDownedTeammate < 3;

    /// <summary>Where the bot goes; none while it stands.</summary>
    public Vector2 Ahead => bot.Path.GetMoveDirection();

    /// <summary>From the bot to where it believes its target is; none without one.</summary>
    public Vector2 ToTarget => bot.Memory.Target is var target && target.Exists() ? (BotCombat.PastOf(target, ReactionTo(target)) - bot.Transform.Position).ToVector2() : Vector2.Zero;

    /// <summary>Whoever is aimed at stands, or comes or goes in a straight line.</summary>
    public bool IsTargetSteady => bot.Memory.Target is var target && target.Exists() && IsOnLine((target.Transform.Position - bot.Transform.Position).ToVector2(), ToTarget);

    /// <summary>A value of the special's own.</summary>
    public T Get<T>(NetworkDataType value) where T : struct => bot.Inventory.GetSkillInSlot(InventorySlotType.Special)?.SkillData.Get<T>(value) ?? default;

    public bool IsTargetWithin(float distance) => bot.Memory.Target is var target && target.Exists() && Vector3.Distance(target.Transform.Position, bot.Transform.Position) <= distance;

    /// <param name="direction">Where to; only the direction counts.</param>
    /// <param name="ticksWithoutAim">How long the bot aims at nothing else.</param>
    /// <param name="push">How far the stick is pushed, for specials that can land nearer or farther.</param>
    public void Press(Vector2 direction, int ticksWithoutAim, float push = 1)
    {
        if (!IsReady || direction.Length() < 0.00001f)
            return;

        bot.Combat.HideAimAction(ticksWithoutAim);
        bot.Send(new SpecialGameInput(InventorySlotType.Special, GameCore.Tick, 0, push * Vector2.Normalize(direction)));
    }

    private static bool IsOnLine(Vector2 place, Vector2 line) => MathF.Abs(line.X * place.Y - line.Y * place.X) <= Width * line.Length();

    private int ReactionTo(SceneObject target) =>
        PlayerBotController.CheckTargetIsBot(target) ? bot.BotProfile.AttackBotPastInMillisec : bot.BotProfile.AttackPlayerPastInMillisec;
}
