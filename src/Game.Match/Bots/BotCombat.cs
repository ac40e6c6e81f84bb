using System.Numerics;
using Engine.Physics;
using Game.Account.Modes;
using Game.Match.Arena;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Collections;
using Game.Platform.Geometry;

namespace Game.Match.Bots;

/// <summary>Fights for a bot with a player's means: selects a weapon with enough range, aims with the profile's accuracy, and shoots.</summary>
[Reusable]
public sealed partial class BotCombat(PlayerBotController bot)
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private static partial PhysicsWorld Physics { get; }

    private const short TicksAimShows = 30;
    private const int CallsBetweenBlindShots = 9;
    private const float BlindAngle = 40;

    private const float TicksPerMillisecond = 0.02f;
    private const int MillisecondsAfterHeldAim = 2000;
    private const float GuardAttackFactor = 4;
    private const float ChestHeight = 1;

    /// <summary>Distance from the line of fire within which a bystander may be hit, in world units.</summary>
    private const float LineOfFireRadius = 1.5f;

    /// <summary>Distance that a player may run before a bomb explodes, in world units.</summary>
    private const float RunIntoBlastDistance = 4;

    /// <summary>Share of fallen players from which on the others shoot less.</summary>
    private const float FallenShareUntilCalm = 0.2f;

    /// <summary>Number of players left from which on the final fight begins.</summary>
    private const int FinalFightPlayers = 5;

    private readonly List<InventorySlotType> _possibleWeapons = new(3);
    private int _notAimUntilTick;
    private int _ticksDoingDynamicAim = -1;
    private InventorySlotType _dynamicSlot;
    private int _heldPast;
    private float _heldMiss;
    private int _attackGrassTick;

    /// <summary>True while the bot holds an aim that becomes more accurate with time.</summary>
    public bool HoldsAim => _ticksDoingDynamicAim >= 0;

    /// <summary>True once only a few players are left.</summary>
    public bool IsAmongLast => bot.Referee.PlayersCollection.AllInGamePlayers.Count <= FinalFightPlayers;

    /// <summary>Share of all players that is still alive, from 0 to 1.</summary>
    public float ShareLeft => bot.Referee.PlayersCollection.AllInGamePlayers.Count / (float)Math.Max(bot.Referee.Mode.GetMaxPlayers(), 1);

    private static ReadOnlySpan<InventorySlotType> Weapons => [InventorySlotType.FirstWeapon, InventorySlotType.SecondWeapon, InventorySlotType.ThirdWeapon];

    private static int Tick => GameCore.Tick;

    private static RandomSource Random => GameCore.GameRandom;

    private BotMemory Memory => bot.Memory;

    private BotProfileConfig Profile => bot.BotProfile;

    private GameInventoryController Inventory => bot.Inventory;

    private Vector3 Position => bot.Transform.Position;

    /// <summary>
    /// Returns where an opponent was some milliseconds ago, because no player
    /// reacts at once. A negative time extrapolates the movement into the future.
    /// </summary>
    public static Vector3 PastOf(SceneObject target, int milliseconds)
    {
        var place = target.Transform.Position;
        if (target.GetComponent<TimeMachineTransformController>() is not { } past)
            return place;

        var before = past.GetPosition(Tick - GameCore.ToTicks(Math.Abs(milliseconds)), forceTick: true);
        return milliseconds < 0 ? place + (place - before) : before;
    }

    /// <summary>Selects one of the weapons that reach the target, or none.</summary>
    public void ChooseEquippedWeapon()
    {
        var target = Memory.Target;
        if (!target.Exists())
            return;

        _possibleWeapons.Clear();
        var distance = Vector3.Distance(Position, target.Transform.Position);
        foreach (var slot in Weapons)
        {
            if (!Inventory.CanUseSkill(slot) || Inventory.GetSkillInSlot(slot) is not { } skill)
                continue;

            var reach = RangeOf(skill) + (skill.Category == SkillCategory.Bomb ? skill.SkillData.Get<float>(NetworkDataType.Radius) : 0);
            if (distance < reach)
                _possibleWeapons.Add(slot);
        }

        Memory.EquippedWeapon = _possibleWeapons.Random(Random);
    }

    /// <summary>Returns a weapon's present range in world units, which specials can extend.</summary>
    public float RangeOf(SkillProfile weapon) => weapon.SkillData.Get<float>(NetworkDataType.Range) + Inventory.RangeWeaponModifier;

    /// <summary>Shows once after the choice of a target at whom the bot aims.</summary>
    public void AddAimAction()
    {
        if (!Memory.OwesAim)
            return;

        Memory.OwesAim = false;
        if (Memory.Target is var target && target.Exists())
            AddAimAction((target.Transform.Position - Position).ToVector2());
    }

    /// <summary>Aims for a moment. After that the bot may look elsewhere even if it has not shot.</summary>
    public void AddAimAction(Vector2 direction)
    {
        if (Tick < _notAimUntilTick || !_possibleWeapons.Contains(Memory.EquippedWeapon))
            return;

        bot.Send(new AimGameInput(new AimedSlot(Memory.EquippedWeapon, direction), Tick));
        bot.Send(new AimHideGameInput(TicksAimShows));
    }

    public void HideAimAction(int forceTicks)
    {
        _notAimUntilTick = Tick + forceTicks;
        bot.Send(new AimHideGameInput(0));
    }

    /// <summary>Chance that the bot shoots at its target when it can. It falls with the distance.</summary>
    public float GetAttackProb(SceneObject target)
    {
        var distance = Vector3.Distance(Position, target.Transform.Position);
        if (!PlayerBotController.CheckTargetIsBot(target))
        {
            var hesitation = bot.Sight.IsSpared(target) || bot.Sight.IsAttackedBy(target) ? 0 : (1 - Profile.MaxAttackPlayerTargetProb) * bot.Aiming.GetMercy(target);
            return Fall(distance, Profile.MaxAttackPlayerDistance, Profile.AttackPlayerTargetProbExponent) * (1 - hesitation);
        }

        var chance = Fall(distance, Profile.MaxAttackBotDistance, Profile.AttackBotTargetProbExponent) * Profile.MaxAttackBotTargetProb * float.Lerp(Profile.AttackBotRashness, 1, GetCalm());
        return bot.Player.IsGuard && !PlayerBotController.IsGuard(target) ? chance * GuardAttackFactor : chance;

        static float Fall(float distance, float most, float exponent) => 1 - MathF.Pow(Math.Clamp(distance / most, 0, 1), 1 / exponent);
    }

    /// <summary>Shoots at the target, with a random chance.</summary>
    /// <param name="attackPlayer">True to attack only players, false to attack only bots.</param>
    public void AttackTarget(bool attackPlayer)
    {
        var target = Memory.Target;
        if (Profile.DisableAutoAttack || bot.Referee.Cheats.AreBotsPeaceful || !target.Exists()
            || attackPlayer == PlayerBotController.CheckTargetIsBot(target)
            || Inventory.GetSkillInSlot(Memory.EquippedWeapon) is not { } skill || Random.NextDouble() > bot.GetAttackProb()
            || TryAttack(target, Memory.EquippedWeapon, skill))
            return;

        // If the attack would hit a player who is to be missed, the bot uses another weapon or leaps back instead of standing idle.
        foreach (var slot in _possibleWeapons)
        {
            if (slot != Memory.EquippedWeapon && Inventory.GetSkillInSlot(slot) is { } other && TryAttack(target, slot, other))
                return;
        }

        if (Inventory.GetWeaponStyle(skill.Category) == SkillCategory.Melee)
            LeapBack(target, skill);
    }

    /// <summary>Called each tick while the bot holds an aim.</summary>
    public void DoDynamicAim()
    {
        _ticksDoingDynamicAim--;
        var skill = Inventory.GetSkillInSlot(_dynamicSlot);
        var direction = skill != null && Memory.Target is var target && target.Exists() ? Throw(skill, Beside(PastOf(target, _heldPast) - Position, _heldMiss)) : Vector2.Zero;
        if (direction != Vector2.Zero && _ticksDoingDynamicAim >= 0)
        {
            bot.Send(new AimDynamicGameInput(new AimedSlot(_dynamicSlot, direction), Tick, isDragging: true));
            return;
        }

        _ticksDoingDynamicAim = -1;
        bot.Send(new AimHideDynamicGameInput(_dynamicSlot, Cancelled: true, 0));
        if (direction != Vector2.Zero)
            bot.Send(new ShootGameInput(_dynamicSlot, Tick, 0, direction));
    }

    /// <summary>Now and then shoots into the nearest bush, where a player may hide.</summary>
    public void AttackRandomAngleInGrass()
    {
        if (_attackGrassTick++ < CallsBetweenBlindShots + 1 || FindUsableWeapon(out var slot) is not { } skill)
            return;

        var reach = RangeOf(skill) * 0.5f;
        if (bot.Sight.FindBush(reach) is not { } bush)
            return;

        var direction = GeometryUtils.RandomAngle(BlindAngle, Normalize((bush - Position).ToVector2()), Random);
        if (direction == Vector2.Zero
            || (skill.Category != SkillCategory.Bomb && Physics.Raycast(Position, direction.ToVector3(), 1, GameplayHelper.ObstaclesProjectileHitMask)))
            return;

        _attackGrassTick = 0;
        Shoot(slot, direction);
    }

    /// <returns>False if the weapon would hit a player who is to be missed.</returns>
    private bool TryAttack(SceneObject target, InventorySlotType slot, SkillProfile skill)
    {
        var isPlayer = !PlayerBotController.CheckTargetIsBot(target);
        var past = bot.Aiming.GetPast(target, skill.SkillData);
        var offset = PastOf(target, past) - Position;
        var style = Inventory.GetWeaponStyle(skill.Category);
        var isThrown = style is SkillCategory.Bomb or SkillCategory.ArrowRain;
        if ((!isThrown && IsCovered(target, offset)) || (!isPlayer && !bot.Player.IsChild && EndangersBystander(skill, offset, isThrown)))
            return true;

        var miss = bot.Aiming.DrawMiss(target, offset, skill.SkillData);
        if (isPlayer && bot.Aiming.WouldHitAnyway(miss, style, offset.Length()))
            return false;

        Core.BotCommonData.NoteShotAt(target);
        if (Inventory.IsDynamicAimSkill(slot))
            HoldAim(slot, skill, past, miss);
        else
            Shoot(slot, isThrown ? Throw(skill, Beside(offset, miss)) : Normalize(Beside(offset, miss)));

        return true;
    }

    /// <summary>
    /// Uses a melee attack to leap away from a player, straight back or to a side. Avoids obstacles, the fire, water and other players.
    /// </summary>
    private void LeapBack(SceneObject player, SkillProfile skill)
    {
        var range = skill.SkillData.Get<float>(NetworkDataType.Range);
        var back = Position - player.Transform.Position;
        foreach (var side in (ReadOnlySpan<int>)[0, 1, -1])
        {
            var ahead = Normalize(Beside(back, side * back.Length())).ToVector3();
            var way = range * ahead;
            if (!bot.IsOnSafeArea(Position + way) || IsCovered(player, way) || EndangersBystander(skill, way, isThrown: false)
                || (skill.RestsInWater(bot.SceneObject) && Core.BiomeManager.GetDryWay(Position, ahead, range) < range))
                continue;

            Shoot(Memory.EquippedWeapon, ahead.ToVector2());
            return;
        }
    }

    /// <summary>How far the shooting calms down: 0 while all players are alive, up to 1.</summary>
    private float GetCalm() => Math.Clamp((1 - ShareLeft) / FallenShareUntilCalm, 0, 1);

    private static Vector2 Normalize(Vector2 direction) => direction.Length() > 0.00001f ? Vector2.Normalize(direction) : Vector2.Zero;

    /// <summary>Returns the offset moved to the left by a distance.</summary>
    private static Vector2 Beside(Vector3 offset, float miss) => offset.ToVector2() + miss * Normalize(new Vector2(-offset.Z, offset.X));

    /// <summary>Returns the stick position that throws to an offset.</summary>
    private Vector2 Throw(SkillProfile skill, Vector2 offset)
    {
        var share = offset / MathF.Max(RangeOf(skill), 0.1f);
        return share.Length() > 1 ? Vector2.Normalize(share) : share;
    }

    private void HoldAim(InventorySlotType slot, SkillProfile skill, int past, float miss)
    {
        int duration = skill.SkillData.Get<short>(NetworkDataType.Duration);
        var most = (int)(duration * TicksPerMillisecond);
        bot.ReactionTimeTicks = -GameCore.ToTicks(duration + MillisecondsAfterHeldAim);
        _ticksDoingDynamicAim = Random.Range(most / 2, most);
        (_dynamicSlot, _heldPast, _heldMiss) = (slot, past, miss);
    }

    private void Shoot(InventorySlotType slot, Vector2 direction)
    {
        if (Inventory.IsAimShootSkill(slot))
        {
            bot.Send(new AimShootGameInput(new AimedSlot(slot, direction), Tick));
            bot.Send(new AimShootCancelGameInput(slot, direction));
            return;
        }

        bot.Send(new AimHideGameInput(TicksAimShows));
        bot.Send(new ShootGameInput(slot, Tick, 0, direction));
    }

    /// <summary>True if an obstacle protects the target, so that the shot would be wasted.</summary>
    private bool IsCovered(SceneObject target, Vector3 offset) =>
        Physics.Raycast(Position + new Vector3(0, ChestHeight, 0), offset, out var cover, offset.Length(), GameplayHelper.ObstaclesProjectileHitMask)
        && cover.Collider.SceneObject != target;

    /// <summary>
    /// True if a shot at another bot might hit a player. Bots other than minions avoid this, because only aimed shots follow the rules for sparing players.
    /// Players with a standing team mate do not count, as they would protect their whole team.
    /// </summary>
    private bool EndangersBystander(SkillProfile skill, Vector3 offset, bool isThrown)
    {
        var players = bot.Referee.PlayersCollection.AllInGamePlayers;
        var way = Normalize(offset.ToVector2());
        var (start, end) = isThrown ? (offset.Length(), offset.Length()) : (0, RangeOf(skill));
        var width = isThrown ? RunIntoBlastDistance + skill.SkillData.Get<float>(NetworkDataType.Radius) : LineOfFireRadius;
        for (var i = 0; i < players.Count; i++)
        {
            var there = (players[i].Transform.Position - Position).ToVector2();
            if (players[i] != Memory.Target && (there - way * Math.Clamp(Vector2.Dot(there, way), start, end)).Length() < width && !PlayerBotController.CheckTargetIsBot(players[i]) && bot.IsAValidTarget(players[i]) && !BotSight.HasStandingMate(players[i]))
                return true;
        }

        return false;
    }

    private SkillProfile? FindUsableWeapon(out InventorySlotType slot)
    {
        foreach (var candidate in Weapons)
        {
            slot = candidate;
            if (Inventory.CanUseSkill(candidate))
                return Inventory.GetSkillInSlot(candidate);
        }

        slot = InventorySlotType.None;
        return null;
    }
}
