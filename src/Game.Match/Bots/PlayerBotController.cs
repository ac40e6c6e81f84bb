using System.Numerics;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Visibility;
using Game.Platform.Geometry;
using Game.Platform.Objects;
using Protos;

namespace Game.Match.Bots;

/// <summary>
/// Plays an animal without a player: scans the surroundings, decides with a behaviour tree, and acts only through a player's inputs.
/// </summary>
/// <remarks>Derived classes use the animal's special, and can override all habits.</remarks>
[Reusable]
public abstract partial class PlayerBotController : GameBehaviour, IHealth, IGameFixedUpdateObserver
{
    [Dependency] private static partial GameCore Core { get; }

    private const float TreeTime = 0.1f;
    private const float SafetyCheckTime = 0.5f;
    private const int TicksBetweenSafetyChecks = 2;
    private const short StickerDuration = 1500;

    /// <summary>Default profile.</summary>
    protected static readonly BotProfileConfig Usual = new();

    private BehaviourTree? _behaviourTree;

    /// <summary>The last behaviour tree. A reused bot with the same profile continues to use it, which saves memory.</summary>
    [Kept] private (BotProfileConfig Profile, BehaviourTree Tree)? _lastThoughts;

    private int _scanCooldownTicks;
    private int _scanTargetCooldownTicks;
    private int _scanTargetLockCooldownTicks;
    private int _useConsumableCooldownTicks;
    private int _safetyCheckTicks;

    protected PlayerBotController()
    {
        Sight = new BotSight(this);
        Safety = new BotSafety(this);
        Hazards = new BotHazards(this);
        Aiming = new BotAiming(this);
        Combat = new BotCombat(this);
        Supplies = new BotSupplies(this);
        Foraging = new BotForaging(this);
        Expedition = new BotExpedition(this);
        Route = new BotRoute(this);
        Rescue = new BotRescue(this);
        Hiding = new BotHiding(this);
        Special = new BotSpecial(this);
    }

    public BotProfileConfig BotProfile { get; private set; } = Usual;

    public BotStrategy Strategy { get; private set; }

    /// <summary>Possible places of the first weapons.</summary>
    public IReadOnlyList<Vector3> PossibleDroppablePositions { get; private set; } = [];

    /// <summary>The team member whom the bot is going to revive.</summary>
    public SceneObject? HelpingTeamMember => Rescue.HelpingTeamMember;

    public BotMemory Memory { get; } = new();

    public BotSight Sight { get; }

    public BotSafety Safety { get; }

    public BotHazards Hazards { get; }

    public BotAiming Aiming { get; }

    public BotCombat Combat { get; }

    public BotSupplies Supplies { get; }

    public BotForaging Foraging { get; }

    public BotExpedition Expedition { get; }

    public BotRoute Route { get; }

    public BotRescue Rescue { get; }

    public BotHiding Hiding { get; }

    public BotSpecial Special { get; }

    /// <summary>Ticks since the bot noticed its target. Below 0 while it is busy with something else.</summary>
    public int ReactionTimeTicks { get; set; }

    public MatchReferee Referee => GameCore.MatchReferee!;

    public PlayerController Player { get; private set; } = null!;

    public VisibilityController Visibility { get; private set; } = null!;

    public PathFindingController Path { get; private set; } = null!;

    public GameInventoryController Inventory { get; private set; } = null!;

    public GameInputController Input { get; private set; } = null!;

    public HealthController Health { get; private set; } = null!;

    /// <summary>The animal's movement; null once the animal is dead.</summary>
    public MovementController? Movement { get; private set; }

    public virtual bool CanMove => true;

    /// <summary>True while the bot follows its target and wants to get very close to it.</summary>
    public bool IsHunting => Memory.Target is var target && target.Exists() && Hunts && IsOnSafeArea(target.Transform.Position);

    /// <summary>True if the bot is healthy and experienced enough to approach an opponent.</summary>
    protected bool IsBold => Strategy > BotStrategy.Noob && Health.CurrentHealthPercent >= BotProfile.LowHealthPercentThreshold;

    /// <summary>True if the bot wants to get very close to its target.</summary>
    protected virtual bool Hunts => false;

    /// <summary>True while a shot would spoil the bot's plan.</summary>
    protected virtual bool HoldsFire => false;

    /// <summary>Chance to use the special each time that it would be of use.</summary>
    private float SpecialProb =>
        Memory.Target is var target && target.Exists() && !CheckTargetIsBot(target) ? BotProfile.SpecialProb : MathF.Max(BotProfile.SpecialProb, BotProfile.SpecialAtBotProb);

    private bool MayFight => Referee.TicksSinceMatchStarted > GameConstants.BotTicksWithoutAttack && !Referee.Cheats.AreBotsPeaceful;

    private bool IsReadyToAttack => MayFight && !HoldsFire && !Hiding.HoldsFire && ReactionTimeTicks > ToTicks((int)(BotProfile.ReactionTimeAfterSetTarget * 1000));

    public static bool CheckTargetIsBot(SceneObject target) => target.GetComponent<PlayerBotController>().Exists();

    public static bool IsGuard(SceneObject player) => player.GetComponent<PlayerController>() is { IsGuard: true };

    /// <summary>Sets how well the bot plays. Called again once the players of the match are known.</summary>
    public void Setup(BotProfileConfig botProfile, BotStrategy strategy, IReadOnlyList<Vector3> droppableTargetPositions)
    {
        (BotProfile, Strategy, PossibleDroppablePositions) = (botProfile, strategy, droppableTargetPositions);

        // The tree contains numbers of the old profile, so a new one is needed.
        if (_behaviourTree != null)
            _behaviourTree = CreateBehaviourTree();
    }

    /// <summary>Sends an input as a player would.</summary>
    public void Send<T>(T input) where T : struct, IGameInput<T> => Input.AddInput(input, sendToServer: true, serverValidation: false);

    /// <summary>True if the player is an opponent.</summary>
    public virtual bool IsAValidTarget(SceneObject player) =>
        player.GetComponent<PlayerController>() is { } other && !Core.RefereeHolder.IsSameTeam(Player.NetId, other.NetId, strongOnly: false);

    public virtual bool IsOnSafeArea() => IsOnSafeArea(Transform.Position);

    public virtual bool IsOnSafeArea(Vector3 position) => Safety.IsRedZoneSafe(position) && BotSafety.IsBiomeSafe(position);

    public virtual float GetAttackProb() => Memory.Target is var target && target.Exists() ? Combat.GetAttackProb(target) : 0;

    /// <summary>Returns the circle in which the bot searches its next place.</summary>
    public virtual (Vector3 Center, float Radius) GetRandomClosestPoint() => Route.GetRandomClosestPoint();

    public virtual float GetPlayerViewRadius() => 20;

    /// <summary>True if a fight with this opponent is worth it.</summary>
    public virtual bool CanIWinThisBattle(SceneObject? target) => Sight.CanWinAgainst(target);

    public virtual void FixedUpdateLoop()
    {
        var referee = GameCore.MatchReferee;
        if (!referee.Exists() || referee.State != MatchState.Running)
            return;

        UpdateTimers();
        if (_behaviourTree == null || Health.IsDead())
        {
            Rescue.Forget();
            return;
        }

        _behaviourTree.Run();
        Move(!BotProfile.DisableWalk && !referee.Cheats.AreBotsStill);
        if (Combat.HoldsAim)
            Combat.DoDynamicAim();
    }

    public virtual void OnTookDamage(int damage, int shield, ChangeHealthOrigin origin)
    {
        Hiding.GiveUp();

        // A hit makes the bot search for a target at once.
        if (!Memory.Target.Exists())
            _scanTargetLockCooldownTicks = Math.Min(_scanTargetLockCooldownTicks, 0);
    }

    public virtual void OnGround(SceneObject? attacker)
    {
    }

    public virtual void OnDied(SceneObject? attacker, ChangeHealthOrigin killerWeapon)
    {
    }

    protected abstract bool CheckUseSpecial();

    protected abstract void UseSpecial();

    /// <summary>Scans and decides. For derived classes that do not move like a player.</summary>
    protected void Think()
    {
        UpdateTimers();
        _behaviourTree?.Run();
    }

    protected virtual bool GoSaveTeamPlayer() => Rescue.GoSaveTeamPlayer();

    /// <summary>Whether the bot may run after a target that it can defeat.</summary>
    protected virtual bool MayPursue(SceneObject target) => IsOnSafeArea(target.Transform.Position);

    protected virtual BehaviourTree CreateBehaviourTree() => new(
        TreeTime,
        UpdateBlackboard,
        new RunAllNodes(
            new ConditionNode(() => Memory.Target.Exists() && IsReadyToAttack, new RunAllNodes(AttackNow(isPlayer: true), AttackNow(isPlayer: false))),
            new ConditionNode(() => !Memory.Target.Exists() && IsReadyToAttack, new RandomNode(BotProfile.AttackPlayerInBush, new ActionNode(Combat.AttackRandomAngleInGrass))),
            new ConditionNode(
                () => Health.CurrentHealthPercent < BotProfile.LowHealthPercentThreshold && Supplies.HasPotion,
                new RandomNode(BotProfile.DoHealProb, new ActionNode(Supplies.UsePotion))),
            new SelectorNode(
                new ConditionNode(GoSaveTeamPlayer),
                new ConditionNode(() => !IsOnSafeArea(), new ActionNode(Route.GoToSafeArea)),
                new CooldownNode(SafetyCheckTime, new ConditionNode(Hazards.CheckIfInDamageableRange, new ActionNode(() => Route.FleeFrom(Hazards.DamageablePosition!.Value)))),
                new ConditionNode(() => IsHunting, new ActionNode(Route.GoToTarget)),
                new ConditionNode(() => Memory.Target is var target && target.Exists() && Sight.IsEasyPrey(target) && Route.CanCutOff && MayPursue(target), new ActionNode(Route.CutOff)),
                new ConditionNode(() => Health.CurrentHealthPercent < BotProfile.ChooseKitOverWeaponHealthThreshold && Memory.DesiredPotion.Exists(), new ActionNode(Foraging.GrabDesiredPotion)),
                new ConditionNode(Hiding.IsWanted, new ActionNode(Hiding.Go)),
                new ConditionNode(() => Memory.DesiredWeapon.Exists(), new ActionNode(Foraging.GrabDesiredWeapon)),
                new ConditionNode(() => Memory.DesiredPotion.Exists(), new ActionNode(Foraging.GrabDesiredPotion)),
                new ConditionNode(() => Memory.DesiredConsumable.Exists(), new ActionNode(Foraging.GrabDesiredConsumable)),
                new ConditionNode(() => Memory.IsOnExpedition, new ActionNode(Expedition.Go))),
            new ConditionNode(() => MayFight && CheckUseSpecial() && GameCore.GameRandom.NextDouble() < SpecialProb, new ActionNode(UseSpecial))));

    protected override void AwakeCallback()
    {
        Player = GetComponent<PlayerController>()!;
        Visibility = GetComponent<VisibilityController>()!;
        Path = SceneObject.GetOrAddComponent<PathFindingController>();
        Inventory = GetComponent<GameInventoryController>()!;
        Input = GetComponent<GameInputController>()!;
        Health = GetComponent<HealthController>()!;
        Movement = GetComponent<MovementController>();
    }

    protected override void StartCallback()
    {
        if (_lastThoughts is { } last && last.Profile == BotProfile)
            last.Tree.StartOver();
        else
            _lastThoughts = (BotProfile, CreateBehaviourTree());

        _behaviourTree = _lastThoughts.Value.Tree;
        Health.OnTookDamage += DefendItself;
    }

    protected override void OnDestroy()
    {
        if (Health.Exists())
            Health.OnTookDamage -= DefendItself;

        base.OnDestroy();
    }

    private void DefendItself(int damage, SceneObject? attacker, ChangeHealthOrigin origin)
    {
        if (Sight.TurnToAttacker(attacker))
            _scanTargetLockCooldownTicks = Draw(BotProfile.AttackBackForSec);
    }

    private CooldownNode AttackNow(bool isPlayer) => new(
        isPlayer ? BotProfile.AttackPlayerCooldownInSec : BotProfile.AttackBotCooldownInSec,
        new RunAllNodes(
            new ActionNode(Combat.ChooseEquippedWeapon),
            new ActionNode(Combat.AddAimAction),
            new ActionNode(() => Combat.AttackTarget(isPlayer))));

    private void UpdateTimers()
    {
        ReactionTimeTicks++;
        _scanCooldownTicks--;
        _scanTargetCooldownTicks--;
        _scanTargetLockCooldownTicks--;
        _useConsumableCooldownTicks--;
        _safetyCheckTicks--;
    }

    private void UpdateBlackboard()
    {
        if (BotProfile.DisableScan)
            return;

        if (_scanCooldownTicks < 0)
        {
            Foraging.Scan();
            Supplies.HealAmongLast();
            Expedition.Scan();
            _scanCooldownTicks = ToTicks((int)(_random.Range(0.3f, 0.5f) * 1000));
        }

        if (_scanTargetCooldownTicks < 0)
        {
            _scanTargetCooldownTicks = Draw(BotProfile.ScanTargetCooldown);
            if (Sight.TurnToSparedPlayer())
                _scanTargetLockCooldownTicks = Draw(BotProfile.ScanTargetLockCooldown);
            else if (!Memory.Target.Exists())
                _scanTargetLockCooldownTicks = 0;
        }

        // Otherwise the bot would go on shooting at a player whom it cannot see.
        if (Sight.HasLostPlayer() || _scanTargetLockCooldownTicks < 0)
        {
            Sight.ChooseTarget();
            _scanTargetLockCooldownTicks = Draw(BotProfile.ScanTargetLockCooldown);
        }

        if (_useConsumableCooldownTicks < 0)
        {
            Supplies.TryUseConsumables();
            _useConsumableCooldownTicks = Draw(BotProfile.UseConsumableCooldown);
        }

        if (_safetyCheckTicks < 0)
            CheckSafety();
    }

    private int Draw(float seconds) => ToTicks((int)(seconds * _random.Range(0.95f, 1.05f) * 1000));

    private void CheckSafety()
    {
        _safetyCheckTicks = TicksBetweenSafetyChecks;
        if (BotSafety.IsBiomeSafe(Transform.Position))
            Route.ForgetRefuge();
    }

    private void Move(bool mayWalk)
    {
        if (mayWalk)
            Route.Roam();

        if (mayWalk && CanMove)
            Route.Walk();

        SendRandomSticker();
    }

    private void SendRandomSticker()
    {
        if (_random.NextDouble() <= BotProfile.StickerChance && Player.Profile is { StickerDeck: { Length: > 0 } stickers })
            Send(new StickerGameInput(stickers[Runtime.Current.Random.Next(stickers.Length)], StickerDuration));
    }
}
