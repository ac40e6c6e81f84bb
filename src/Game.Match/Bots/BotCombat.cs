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

/// <summary>Fights for a bot as hands would: takes a weapon that reaches, aims more or less well, and shoots.</summary>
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
    private const float GuardCourage = 4;
    private const float ChestHeight = 1;

    /// <summary>Whoever is nearer to it may be hit.</summary>
    private const float LineOfFire = 1.5f;

    /// <summary>How far somebody runs before a bomb goes off.</summary>
    private const float WayIntoBlast = 4;

    /// <summary>Once so many of all players have fallen, the others save their shots.</summary>
    private const float FallenUntilCalm = 0.2f;

    /// <summary>When so many are left, their last fight begins.</summary>
    private const int LastFew = 5;

    private readonly List<InventorySlotType> _possibleWeapons = new(3);
    private int _notAimUntilTick;
    private int _ticksDoingDynamicAim = -1;
    private InventorySlotType _dynamicSlot;
    private int _heldPast;
    private float _heldMiss;
    private int _attackGrassTick;

    /// <summary>The bot holds an aim that gets better.</summary>
    public bool HoldsAim => _ticksDoingDynamicAim >= 0;

    /// <summary>Only a few are left.</summary>
    public bool IsAmongLast => bot.Referee.PlayersCollection.AllInGamePlayers.Count <= LastFew;

    /// <summary>The share of all players that still stands.</summary>
    public float ShareLeft => bot.Referee.PlayersCollection.AllInGamePlayers.Count / (float)Math.Max(bot.Referee.Mode.GetMaxPlayers(), 1);

    private static ReadOnlySpan<InventorySlotType> Weapons => [InventorySlotType.FirstWeapon, InventorySlotType.SecondWeapon, InventorySlotType.ThirdWeapon];

    private static int Tick => GameCore.Tick;

    private static RandomSource Random => GameCore.GameRandom;

    private BotMemory Memory => bot.Memory;

    private BotProfileConfig Profile => bot.BotProfile;

    private GameInventoryController Inventory => bot.Inventory;

    private Vector3 Position => bot.Transform.Position;

    /// <summary>Where an opponent was a moment ago: nobody reacts at once. Less than 0 is where he will be, if he goes on like that.</summary>
    public static Vector3 PastOf(SceneObject target, int milliseconds)
    {
        var place = target.Transform.Position;
        if (target.GetComponent<TimeMachineTransformController>() is not { } past)
            return place;

        var before = past.GetPosition(Tick - GameCore.ToTicks(Math.Abs(milliseconds)), forceTick: true);
        return milliseconds < 0 ? place + (place - before) : before;
    }

    /// <summary>Takes one of the weapons that reach the target; none if none does.</summary>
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

            var reach = skill.SkillData.Get<float>(NetworkDataType.Range) + (skill.Category == SkillCategory.Bomb ? skill.SkillData.Get<float>(NetworkDataType.Radius) : 0);
            if (distance < reach)
                _possibleWeapons.Add(slot);
        }

        Memory.EquippedWeapon = _possibleWeapons.Random(Random);
    }

    /// <summary>Shows once, after the target was chosen, whom the bot aims at.</summary>
    public void AddAimAction()
    {
        if (!Memory.OwesAim)
            return;

        Memory.OwesAim = false;
        if (Memory.Target is var target && target.Exists())
            AddAimAction((target.Transform.Position - Position).ToVector2());
    }

    /// <summary>Aims for a moment: whoever has not shot by then has other things to do than to look there.</summary>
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

    /// <summary>How likely the bot shoots at its target when it could: the less, the farther away that is.</summary>
    public float GetAttackProb(SceneObject target)
    {
        var distance = Vector3.Distance(Position, target.Transform.Position);
        if (!PlayerBotController.CheckTargetIsBot(target))
        {
            var hesitation = bot.Sight.IsSpared(target) || bot.Sight.IsAttackedBy(target) ? 0 : (1 - Profile.MaxAttackPlayerTargetProb) * bot.Aiming.GetMercy(target);
            return Fall(distance, Profile.MaxAttackPlayerDistance, Profile.AttackPlayerTargetProbExponent) * (1 - hesitation);
        }

        var chance = Fall(distance, Profile.MaxAttackBotDistance, Profile.AttackBotTargetProbExponent) * Profile.MaxAttackBotTargetProb * float.Lerp(Profile.AttackBotRashness, 1, GetCalm());
        return bot.Player.IsGuard && !PlayerBotController.IsGuard(target) ? chance * GuardCourage : chance;

        static float Fall(float distance, float most, float exponent) => 1 - MathF.Pow(Math.Clamp(distance / most, 0, 1), 1 / exponent);
    }

    /// <summary>Shoots at the target, perhaps.</summary>
    /// <param name="attackPlayer">Only at people; else only at bots.</param>
    public void AttackTarget(bool attackPlayer)
    {
        var target = Memory.Target;
        if (Profile.DisableAutoAttack || bot.Referee.Cheats.AreBotsPeaceful || !target.Exists()
            || attackPlayer == PlayerBotController.CheckTargetIsBot(target)
            || Inventory.GetSkillInSlot(Memory.EquippedWeapon) is not { } skill || Random.NextDouble() > bot.GetAttackProb()
            || TryAttack(target, Memory.EquippedWeapon, skill))
            return;

        // Nobody stands idle beside a player whom his blow would hit but is to miss: he takes another weapon, or leaps back.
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

    /// <summary>Now and then shoots into the nearest bush, where somebody may hide.</summary>
    public void AttackRandomAngleInGrass()
    {
        if (_attackGrassTick++ < CallsBetweenBlindShots + 1 || FindUsableWeapon(out var slot) is not { } skill)
            return;

        var reach = skill.SkillData.Get<float>(NetworkDataType.Range) * 0.5f;
        if (bot.Sight.FindBush(reach) is not { } bush)
            return;

        var direction = GeometryUtils.RandomAngle(BlindAngle, Normalize((bush - Position).ToVector2()), Random);
        if (direction == Vector2.Zero
            || (skill.Category != SkillCategory.Bomb && Physics.Raycast(Position, direction.ToVector3(), 1, GameplayHelper.ObstaclesProjectileHitMask)))
            return;

        _attackGrassTick = 0;
        Shoot(slot, direction);
    }

    /// <returns>False if the weapon would hit a player whom it is to miss.</returns>
    private bool TryAttack(SceneObject target, InventorySlotType slot, SkillProfile skill)
    {
        var isPlayer = !PlayerBotController.CheckTargetIsBot(target);
        var past = bot.Aiming.GetPast(target, skill.SkillData);
        var offset = PastOf(target, past) - Position;
        var style = Inventory.GetWeaponStyle(skill.Category);
        var isThrown = style is SkillCategory.Bomb or SkillCategory.ArrowRain;
        if ((!isThrown && IsCovered(target, offset)) || (!isPlayer && EndangersBystander(skill, offset, isThrown)))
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

    /// <summary>Away from a player, straight or to a side: where nothing is in the way, and neither fire nor water nor another player.</summary>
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

    /// <summary>From 0 as long as everybody stands to 1.</summary>
    private float GetCalm() => Math.Clamp((1 - ShareLeft) / FallenUntilCalm, 0, 1);

    private static Vector2 Normalize(Vector2 direction) => direction.Length() > 0.00001f ? Vector2.Normalize(direction) : Vector2.Zero;

    /// <summary>The place to the left of another by so much.</summary>
    private static Vector2 Beside(Vector3 offset, float miss) => offset.ToVector2() + miss * Normalize(new Vector2(-offset.Z, offset.X));

    /// <summary>A stick pushed as far as something is to be thrown.</summary>
    private static Vector2 Throw(SkillProfile skill, Vector2 offset)
    {
        var share = offset / MathF.Max(skill.SkillData.Get<float>(NetworkDataType.Range), 0.1f);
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

    /// <summary>Nobody wastes shots on a wall.</summary>
    private bool IsCovered(SceneObject target, Vector3 offset) =>
        Physics.Raycast(Position + new Vector3(0, ChestHeight, 0), offset, out var cover, offset.Length(), GameplayHelper.ObstaclesProjectileHitMask)
        && cover.Collider.SceneObject != target;

    /// <summary>Whoever fights another bot leaves people out of it: what hits them was meant for them.</summary>
    private bool EndangersBystander(SkillProfile skill, Vector3 offset, bool isThrown)
    {
        var players = bot.Referee.PlayersCollection.AllInGamePlayers;
        var way = Normalize(offset.ToVector2());
        var (start, end) = isThrown ? (offset.Length(), offset.Length()) : (0, skill.SkillData.Get<float>(NetworkDataType.Range));
        var width = isThrown ? WayIntoBlast + skill.SkillData.Get<float>(NetworkDataType.Radius) : LineOfFire;
        for (var i = 0; i < players.Count; i++)
        {
            var there = (players[i].Transform.Position - Position).ToVector2();
            if (players[i] != Memory.Target && (there - way * Math.Clamp(Vector2.Dot(there, way), start, end)).Length() < width && !PlayerBotController.CheckTargetIsBot(players[i]) && bot.IsAValidTarget(players[i]))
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
