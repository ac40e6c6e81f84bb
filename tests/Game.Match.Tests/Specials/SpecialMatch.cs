using System.Numerics;
using Engine.Navigation;
using Engine.Network;
using Engine.Physics;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Rulesets;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Status;
using Game.Match.Tests.Simulation;
using Game.Match.Visibility;
using static System.FormattableString;

namespace Game.Match.Tests.Specials;

/// <summary>A match of one animal among foxes that do nothing. The first of two clients plays the animal, or the host.</summary>
internal sealed class SpecialMatch : IDisposable
{
    private const double UsualDelay = 0.04;
    private const InventorySlotType Special = InventorySlotType.Special;

    private static readonly string[] Values = ["AttackTier", "AttackModifier", "DefenseModifier", "HealModifier", "SpeedTier", "CooldownTier"];

    private readonly string _animal;

    public SpecialMatch(string animal, bool host = false, params Vector3[] foes)
        : this(animal, host, UsualDelay, null, foes)
    {
    }

    public SpecialMatch(string animal, bool host, Action<RulesetData>? rules, params Vector3[] foes)
        : this(animal, host, UsualDelay, rules, foes)
    {
    }

    /// <param name="animal">The player's animal.</param>
    /// <param name="host">Whether the host plays the animal.</param>
    /// <param name="delay">The seconds that messages take in each direction.</param>
    /// <param name="rules">Changes the match's ruleset on every side.</param>
    /// <param name="foes">The places of the foxes.</param>
    public SpecialMatch(string animal, bool host, double delay, Action<RulesetData>? rules, params Vector3[] foes)
    {
        _animal = animal;
        World = new MatchWorld(clients: 2, new NetworkConditions { Delay = delay }, host, rules);
        World.Server.NetworkServer.RegisterHandler<GameInputsMsg>(GameInputController.Receive);
        World.Register("MovementSync");
        World.Register("FoxController");
        World.Register("PlayerSpectatorController");
        World.Register("DroppableController");
        World.Register("KillTargetController");
        if (animal != "Fox")
            World.Register($"{animal}Controller");

        World.Spawn<MovementSyncController>("MovementSync");
        Player = host ? World.Server : World.Clients[0];
        Animal = World.SpawnPlayer<PlayerController>($"{animal}Controller", Player);
        Foes = [.. foes.Select(foe => World.Spawn<HealthController>("FoxController", position: foe))];
        World.Ticks(40);
        foreach (var side in World.Sides)
            side.Run(() => Prepare(side));
    }

    public MatchWorld World { get; }

    /// <summary>The side of the player who plays the animal.</summary>
    public MatchSide Player { get; }

    /// <summary>All sides that show the match, including the host.</summary>
    public List<MatchSide> Spectators => Player == World.Server ? World.Sides : World.Clients;

    /// <summary>The animal on the server.</summary>
    public PlayerController Animal { get; }

    public HealthController[] Foes { get; }

    /// <summary>The animal, followed by its foes.</summary>
    public IEnumerable<PlayerController> Everybody => [Animal, .. Foes.Select(static foe => foe.GetComponent<PlayerController>()!)];

    public Vector3 Position => Animal.Transform.Position;

    public IEnumerable<bool> AreHurt => Foes.Select(static foe => foe.CurrentHealth < foe.MaxHealth);

    /// <summary>Creates a match with ground to walk on, and with all templates that attacks can spawn.</summary>
    public static SpecialMatch InTheOpen(string animal, bool host, Action<RulesetData> rules, params Vector3[] foes) => InTheOpen(animal, host, UsualDelay, rules, foes);

    /// <inheritdoc cref="InTheOpen(string, bool, Action{RulesetData}, Vector3[])"/>
    public static SpecialMatch InTheOpen(string animal, bool host, double delay, Action<RulesetData> rules, params Vector3[] foes)
    {
        var match = new SpecialMatch(animal, host, delay, rules, foes);
        match.RegisterSpawned();
        foreach (var side in match.World.Sides)
        {
            side.Run(() =>
            {
                var characters = GameCore.Config.Find<CharactersConfigObject>()!;
                characters.Setup([]);
                foreach (var creature in characters.NpcObjects.Where(static creature => creature.ControllerTemplate.Exists()))
                    side.Register(creature.ControllerTemplate!);
            });
        }

        match.OnServer(static () =>
        {
            var ground = new NavigationMeshBuilder();
            ground.AddGround(new Vector2(-30, -30), new Vector2(30, 30));
            Runtime.Current.Get<NavigationSystem>().Mesh = ground.Build();
        });
        match.World.Spawn<GrassBiteController>("GrassBiteController");
        return match;
    }

    /// <summary>Registers all templates that the game can spawn.</summary>
    public void RegisterSpawned()
    {
        foreach (var spawned in World.Server.Run(static () => Classes.With<SpawnedAttribute>().Select(static spawned => spawned.Template).ToArray()))
            World.Register(spawned);
    }

    /// <summary>Adds another player in a team of its own, who plays on a client, or whom the server moves.</summary>
    public PlayerController Join(string template, Vector3 place, MatchSide? owner = null)
    {
        var player = owner == null ? World.Spawn<PlayerController>(template, position: place) : World.SpawnPlayer<PlayerController>(template, owner, place);
        World.Ticks(2);
        foreach (var side in World.Sides)
            side.Run(() => GameCore.TeamManager!.AddPlayer($"{player.NetId}", player.NetId));

        return player;
    }

    /// <summary>Makes the animal the first client's own player, and the first foe the second client's.</summary>
    public void LookOn()
    {
        PlayerController[] viewers = [Animal, Foes[0].GetComponent<PlayerController>()!];
        foreach (var (side, viewer) in World.Clients.Zip(viewers))
        {
            side.Run(() => Runtime.Current.Set(
                new MainPlayerHolder(new GameInputHolder(), new GameInventoryHolder(), new GameMovementHolder())
                {
                    Behaviour = side.Find(viewer),
                }));
        }
    }

    /// <summary>Puts the animal and all foes into one team.</summary>
    public void MakeFriends()
    {
        foreach (var side in World.Sides)
        {
            side.Run(() =>
            {
                GameCore.TeamManager!.SetTeamSize(Foes.Length + 1);
                foreach (var foe in Foes)
                {
                    GameCore.TeamManager.RemovePlayer(foe.NetId);
                    GameCore.TeamManager.AddPlayer($"{Animal.NetId}", foe.NetId);
                }
            });
        }
    }

    /// <summary>Makes the special usable at once: it resets the cooldown, and gives the panda something to eat.</summary>
    public void LetItBeReady()
    {
        foreach (var side in World.Sides)
        {
            side.Run(() =>
            {
                side.Find(Animal).GetComponent<GameInventoryController>()!.ResetCooldown(Special);
                if (_animal == nameof(CharacterEnum.Panda))
                    GameCore.Instance!.BiomeManager.QuadBiome = new QuadTree<BiomeTuple>(64, 1, static _ => new BiomeTuple(BiomeType.BushDefault, 1));
            });
        }
    }

    /// <summary>Uses the special; returns false when it is not ready.</summary>
    public bool Use(Vector2? direction = null) => Player.Run(() => Player.Find(Animal).GetComponent<GameInputController>()!.AddInput(
        new SpecialGameInput(Special, Player.Tick + GameConstants.InputDelay, 0, direction ?? Vector2.UnitX), sendToServer: true, serverValidation: false));

    /// <summary>Aims the special for some ticks with the same inputs as the player's stick. Letting go uses it.</summary>
    public void Aim(Vector2 direction, int ticks, bool letGo = true)
    {
        var inputs = Player.Run(() => new GameInputHolder { Behaviour = Player.Find(Animal).GetComponent<GameInputController>() });
        var isDynamic = Player.Run(() => Player.Find(Animal).GetComponent<GameInventoryController>()!.IsDynamicAimSkill(Special));
        World.Ticks(ticks, () => Player.Run(() =>
        {
            if (isDynamic)
                inputs.AddDynamicAimInput(direction, Special, canceled: false, isDragging: true);
            else
                inputs.GenericAimInput(direction, Special, isCancelling: false, canUse: true);
        }));
        if (!letGo)
            return;

        Player.Run(() =>
        {
            if (isDynamic)
                inputs.AddStopAimDynamicInput(Special, canceled: false);
            else
                inputs.AddStopGenericAimingInput(Special, cancelled: false);

            inputs.GenericInput(direction, Special, canceled: false);
        });
    }

    /// <summary>Gives the animal the weapon for a slot.</summary>
    public void TakeUpWeapon(InventorySlotType slot) => OnServer(() =>
    {
        var inventory = Of<GameInventoryController>();
        var weapon = GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(inventory.GetSupportedCategory(slot));
        Assert.True(inventory.AddSkill(weapon.GetSkillProfile(SkillRarity.Epic)!, out _));
    });

    /// <summary>Fires the weapon of a slot; returns false when there is none.</summary>
    public bool Shoot(InventorySlotType slot) => Player.Run(() => Player.Find(Animal).GetComponent<GameInputController>()!.AddInput(
        new ShootGameInput(slot, Player.Tick + GameConstants.InputDelay, 0, Vector2.UnitX), sendToServer: true, serverValidation: false));

    /// <summary>Cancels the special, as its player can.</summary>
    public void Cancel() => Player.Run(() =>
        Player.Find(Animal).GetComponent<GameInputController>()!.AddInput(new CancelSkillGameInput(Special), sendToServer: true, serverValidation: true));

    /// <summary>Lets the animal run in a direction for some ticks.</summary>
    public void Run(Vector2 direction, int ticks)
    {
        Player.Run(() => Player.Find(Animal).GetComponent<GameInputController>()!.MoveInputState = new MoveGameInput(direction, 0));
        World.Ticks(ticks);
        Player.Run(() => Player.Find(Animal).GetComponent<GameInputController>()!.MoveInputState = null);
    }

    /// <summary>A component of the animal on the server.</summary>
    public T Of<T>() where T : class => Animal.GetComponent<T>()!;

    /// <summary>A value from the special's configuration, so that tests still pass when the balance changes.</summary>
    public T Number<T>(NetworkDataType type) where T : struct => Of<GameInventoryController>().GetSkillInSlot(InventorySlotType.Special)!.SkillData.Get<T>(type);

    /// <inheritdoc cref="Number{T}"/>
    public short Number(NetworkDataType type) => Number<short>(type);

    public void OnServer(Action action) => World.Server.Run(action);

    public T OnServer<T>(Func<T> function) => World.Server.Run(function);

    /// <summary>The effects of the animal's special that a side has shown, in their order.</summary>
    public List<string> Shown(MatchSide side) => side.Run(() => side.Find(Animal).GetComponent<SpecialDiary>()!.Entries);

    /// <summary>The effects that a side has shown on a foe, in one line.</summary>
    public string ShownOf(MatchSide side, HealthController foe) => side.Run(() => string.Join(", ", side.Find(foe).GetComponent<SpecialDiary>()!.Entries));

    /// <summary>The player's speed in tiers, relative to the usual speed.</summary>
    public float PaceOf(Component player) => OnServer(() => player.GetComponent<StatusSystem>()!.GetValue(Runtime.Current.Get<AssetDatabase>().Load<StatusValue>("SpeedTierStatusValue")!));

    /// <summary>How well each foe sees the animal, as one side computes it.</summary>
    public VisibilityStatus[] SeenBy(MatchSide side) => side.Run(() => Array.ConvertAll(Foes, foe =>
        side.Find(Animal).GetComponent<VisibilityController>()!.IsVisibleBy(side.Find(foe).GetComponent<VisibilityController>())));

    /// <summary>The state of a player, as the server and all clients have it.</summary>
    public string Describe(PlayerController player) => string.Join('\n', World.Sides.Select(side => side.Run(() => DescribeHere(side.Find(player)))));

    /// <summary>Stuns, kills or stops the animal.</summary>
    public void Suffer(string what) => OnServer(() =>
    {
        switch (what)
        {
            case "stun":
                Of<MovementController>().LockMovement(LockOrigin.Stun, 10, int.MaxValue);
                Of<GameInventoryController>().LockInventory(LockOrigin.Stun, 10, int.MaxValue);
                break;
            case "death":
                Of<HealthController>().TakeDamage(1_000_000, null, ChangeHealthOrigin.DamageRedZone, true, false);
                break;
            case "cancel":
                foreach (var special in Animal.GetComponents<ICancellableSkill>())
                {
                    if (special.CanCancel())
                        special.Cancel();
                }

                break;
        }
    });

    /// <summary>Fails if any living player is still locked, out of reach, or shown at a wrong place.</summary>
    public void AssertNothingLeft()
    {
        Assert.All(World.Sides, side => side.Run(() => Assert.All(Everybody.Where(static player => !player.GetComponent<HealthController>()!.IsDead()), player =>
        {
            var (seen, kept) = (side.Find(player), player.GetComponent<MovementController>()!);
            Assert.False(seen.GetComponent<MovementController>()!.IsLocked, $"{seen.Name} cannot move.");
            Assert.False(seen.GetComponent<GameInventoryController>()!.IsInventoryLocked, $"{seen.Name} cannot fight.");
            Assert.True(LayerMask.Of("Player").Contains(seen.SceneObject.Layer), $"{seen.Name} is out of reach.");
            Assert.Equal(0, kept.AdditionalSpeed, 0.0001f);
            Assert.True(Vector3.Distance(kept.Transform.Position, seen.Transform.Position) < 0.2f, $"{seen.Name} is seen {seen.Transform.Position - kept.Transform.Position} off.");
        })));
    }

    public override string ToString() => _animal;

    public void Dispose() => World.Dispose();

    /// <summary>Starts the match with each player in a team of their own.</summary>
    private void Prepare(MatchSide side)
    {
        var referee = new SceneObject("Referee").AddComponent<Whistle>();
        referee.At = MatchState.Running;
        side.Core.RefereeHolder.MatchReferee = referee;
        foreach (var player in Everybody)
            referee.TeamManager.AddPlayer($"{player.NetId}", player.NetId);

        foreach (var player in Everybody)
            side.Find(player).SceneObject.AddComponent<SpecialDiary>();
    }

    public static string DescribeHere(PlayerController player)
    {
        var health = player.GetComponent<HealthController>()!;
        if (health.IsDead())
            return $"{player.Name}, dead";

        var movement = player.GetComponent<MovementController>()!;
        var inventory = player.GetComponent<GameInventoryController>()!;
        var visibility = player.GetComponent<VisibilityController>()!;
        var statuses = player.GetComponent<StatusSystem>()!;
        string[] state =
        [
            player.Name,
            $"layer {player.SceneObject.Layer}",
            Invariant($"speed {movement.Speed:0.00}"),
            $"is held {movement.IsLocked} {movement.IsKnockBackLocked}",
            $"cannot use {string.Join(' ', Enum.GetValues<InventorySlotType>().Where(slot => inventory.IsSlotLocked(slot)))}",
            $"health {health.MaxHealth}",
            $"out of reach {health.Invincible} {player.GetComponent<Collider>() is not { Enabled: true, IsTrigger: false }}",
            $"is blind {visibility.IsBlind}",
            $"aims {IsAiming(movement)}",
            $"hides {string.Join(' ', Enum.GetValues<VisibilityType>().Where(visibility.HasType))}",
            .. Values.Select(name => Invariant($"{name} {statuses.GetValue(GameCore.Config.GetStatusValue($"{name}StatusValue")!):0.##}")),
        ];
        return string.Join(", ", state);
    }

    /// <summary>Whether an animal looks in the direction of an aim, even after it has turned.</summary>
    private static bool IsAiming(MovementController movement)
    {
        var rotation = movement.Transform.Rotation;
        movement.Transform.Rotation = Rotation.Yaw(Rotation.YawOf(movement.Transform.Forward) + 90);
        var isAiming = Vector3.Dot(movement.AimDirection, movement.Transform.Forward) < 0.9f;
        movement.Transform.Rotation = rotation;
        return isAiming;
    }
}
