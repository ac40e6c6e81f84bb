using System.Numerics;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Geometry;

namespace Game.Match.Bots;

/// <summary>Decides when a bot's special is useful, and uses it with a player's input.</summary>
[Reusable]
public sealed partial class BotSpecial(PlayerBotController bot)
{
    /// <summary>Approximate length of a dash in world units. It is only worth it if the destination is farther away.</summary>
    private const float DashLength = 4;

    /// <summary>Distance from the line of an attack within which a target is still hit, in world units.</summary>
    private const float HitHalfWidth = 0.9f;

    public bool IsReady => bot.Inventory.CanUseSkill(InventorySlotType.Special);

    /// <summary>True if the bot still has a long way to its destination, and a dash would not end in the fire.</summary>
    public bool IsOnTheWay =>
        bot.Path.HasPath && bot.Path.DistanceToTarget() > DashLength
        && (bot.IsOnSafeArea(bot.Transform.Position + DashLength * Ahead.ToVector3()) || !bot.IsOnSafeArea());

    /// <summary>True if the bot is about to revive a team member, and must not move away with its special.</summary>
    public bool IsNeeded => bot.Rescue.DistanceToDownedTeammate < 3;

    /// <summary>Direction in which the bot moves; zero while it stands.</summary>
    public Vector2 Ahead => bot.Path.GetMoveDirection();

    /// <summary>Way from the bot to where it sees its target; zero without one.</summary>
    public Vector2 ToTarget => bot.Memory.Target is var target && target.Exists() ? (BotCombat.PastOf(target, ReactionTo(target)) - bot.Transform.Position).ToVector2() : Vector2.Zero;

    /// <summary>True if the target stands still, or moves directly towards the bot or away from it.</summary>
    public bool IsTargetSteady => bot.Memory.Target is var target && target.Exists() && IsOnLine((target.Transform.Position - bot.Transform.Position).ToVector2(), ToTarget);

    /// <summary>Reads a value of the special's data.</summary>
    public T Get<T>(NetworkDataType value) where T : struct => bot.Inventory.GetSkillInSlot(InventorySlotType.Special)?.SkillData.Get<T>(value) ?? default;

    public bool IsTargetWithin(float distance) => bot.Memory.Target is var target && target.Exists() && Vector3.Distance(target.Transform.Position, bot.Transform.Position) <= distance;

    /// <param name="direction">Direction of the special. Its length does not matter.</param>
    /// <param name="ticksWithoutAim">Ticks for which the bot aims at nothing else.</param>
    /// <param name="push">How far to push the stick, from 0 to 1, for specials with a variable range.</param>
    public void Press(Vector2 direction, int ticksWithoutAim, float push = 1)
    {
        if (!IsReady || direction.Length() < 0.00001f)
            return;

        bot.Combat.HideAimAction(ticksWithoutAim);
        bot.Send(new SpecialGameInput(InventorySlotType.Special, GameCore.Tick, 0, push * Vector2.Normalize(direction)));
    }

    private static bool IsOnLine(Vector2 place, Vector2 line) => MathF.Abs(line.X * place.Y - line.Y * place.X) <= HitHalfWidth * line.Length();

    private int ReactionTo(SceneObject target) =>
        PlayerBotController.CheckTargetIsBot(target) ? bot.BotProfile.AttackBotPastInMillisec : bot.BotProfile.AttackPlayerPastInMillisec;
}
