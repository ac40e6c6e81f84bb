using System.Globalization;
using System.Numerics;
using Engine.Input;
using Engine.Network;
using Engine.Rendering;
using Engine.Ui;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Hosting;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Tests;
using Game.Match.Tests.Flow;
using Game.Match.Weapons;
using Game.Platform.Objects;
using Game.Screens.Hud;

namespace Game.Screens.Tests.Hud;

internal enum Gesture
{
    Tap,
    Push,
    HalfPush,

    /// <summary>Aims, and returns to the middle, which cancels most aims.</summary>
    Return,
}

/// <summary>What happens to a player who aims, shortly before the player lets go, or in the tick in which the server hears of it.</summary>
internal enum Mishap
{
    None,
    Stun,

    /// <summary>Only a deathmatch lets its player return.</summary>
    Death,

    /// <summary>The player is knocked down and helped up again. Only possible in a team.</summary>
    Fall,
    Water,

    /// <summary>The client loses the connection, and comes back with a new one.</summary>
    LostLine,
}

/// <summary>A player on a client of a dedicated server, who uses skills with the controls on the screen.</summary>
internal sealed class ControlMatch : IDisposable
{
    private const double SecondsToTap = 0.05;
    private const double SecondsToAim = 0.35;

    private const double SecondsPerTick = 1.0 / GameConstants.TicksPerSecond;

    /// <summary>Seconds within which client and server must agree on the player's skills.</summary>
    private const double SecondsToAgree = 1.25;

    /// <summary>Longer than a gamepad keeps the aim of a released stick.</summary>
    private const double SecondsToReturn = 0.3;

    /// <summary>Seconds for which a skill may have to wait for the previous one, such as a burst.</summary>
    private const double LongestWait = 2;

    /// <summary>Seconds for which a skill may hold its player; the longest one is the giraffe's.</summary>
    private const double LongestHold = 15;

    private readonly OpenMatch _match;
    private readonly Knowledge _knowledge = new();
    private Visitor _ann;
    private SceneObject _view;
    private int _refusals;

    public ControlMatch(string gameMode = "solo")
    {
        ContentTypes.Include(typeof(GameplayView).Assembly);
        _match = OpenMatch.Dedicated(gameMode: gameMode, animals: [.. Animals.Select(static animal => animal.ToCharacterId()!)]);
        _match.ServerSide.Run(static () => Runtime.Current.Get<ServerDefines>().CheatsEnabled = true);
        _ann = _match.Join("ann");
        _view = ShowControls();
        _match.WaitForStart();

        // One rival is enough for the match to go on. The player's mates stay, too.
        var players = _match.Referee.PlayersCollection;
        var rivals = players.BotsInGame.Where(bot => !_match.Referee.TeamManager.IsSameTeam(_ann.Own!.NetId, bot.GetComponent<PlayerController>()!.NetId, strongOnly: true));
        _match.Kill([.. rivals.Skip(1), .. players.GuardsInGame]);
        _match.PutOutFire();
    }

    public static IReadOnlyList<CharacterEnum> Animals { get; } = [.. Enum.GetValues<CharacterEnum>().Where(static animal => animal > CharacterEnum.None)];

    /// <summary>The consumables and med-kits that players find.</summary>
    public IReadOnlyList<SkillObject> Items => _match.ServerSide.Run(static () =>
        GameCore.Config.SkillsConfig.SkillConfigObject!.SkillObjects.FindAll(static item => item.Category is SkillCategory.Consumable or SkillCategory.MedKit));

    /// <summary>The server and the player's client.</summary>
    public IEnumerable<MatchSide> Sides => _match.Sides;

    /// <summary>The seconds that each message takes.</summary>
    public double Delay
    {
        get;
        set => _match.Conditions = new NetworkConditions { Delay = field = value };
    } = 0.03;

    private SceneObject Own => _match.Referee.PlayersCollection.RealPlayersPool.GetPlayerObject("ann")!;

    private GameInventoryController Inventory => Own.GetComponent<GameInventoryController>()!;

    public void Dispose() => _match.Dispose();

    /// <summary>Gives the player another animal with all its weapons, and returns the slots of its special and weapons.</summary>
    public InventorySlotType[] Become(CharacterEnum animal)
    {
        _match.ServerSide.Run(() =>
        {
            // The player's own traps would take the new animal for a stranger.
            foreach (var trap in Runtime.Current.Scenes.FindAll<TrapController>())
                ServerSpawnController.UnSpawn(trap.SceneObject);

            _match.Referee.ChangeCharacter(Own.GetComponent<PlayerController>()!, animal, [], []);
            Own.GetComponent<MovementController>()!.SyncWarp(default);
        });
        Cover(static _ => new BiomeTuple(BiomeType.BushDefault, 1));
        _match.Wait(0.2 + Delay);
        var slots = _match.ServerSide.Run(() =>
        {
            InventorySlotType[] weapons = [.. Enum.GetValues<InventorySlotType>().Where(slot => slot.IsWeapon() && Inventory.GetWeaponSkillBehaviour(slot).Exists())];
            foreach (var slot in weapons)
                Take(GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(Inventory.GetSupportedCategory(slot)), SkillRarity.Uncommon);

            return (InventorySlotType[])[InventorySlotType.Special, .. weapons];
        });
        _match.Wait(0.1 + Delay);
        return slots;
    }

    /// <summary>Gives the player an item and an injury, and returns the item's slot.</summary>
    public InventorySlotType Find(SkillObject item)
    {
        var slot = _match.ServerSide.Run(() =>
        {
            Take(item, SkillRarity.None);
            Own.GetComponent<HealthController>()!.TakeDamage(500, null, ChangeHealthOrigin.DamageRedZone, true, false);
            return Inventory.GetAnySkillProfile(item.Category)!.Value.Slot;
        });
        _match.Wait(0.1 + Delay);
        return slot;
    }

    /// <summary>What decides how the controls use the skill in a slot.</summary>
    public (SkillCategory Style, SkillAimType Aim, bool HasAbilityGraph) KindOf(InventorySlotType slot) => _match.ServerSide.Run(() =>
    {
        var skill = Inventory.GetSkillInSlot(slot)!;
        return (Inventory.GetWeaponStyle(skill.Category), skill.SkillAimType, skill.HasAbilityGraph);
    });

    /// <summary>Covers the ground on both sides, for instance with water, in which animals swim.</summary>
    public void Cover(Func<BoundBox, BiomeTuple> ground)
    {
        foreach (var side in (MatchSide[])[_match.ServerSide, _ann.Side])
        {
            side.Run(() =>
            {
                var biomes = GameCore.Instance!.BiomeManager;
                if (!biomes.GetTargetObj(new BiomeTuple(BiomeType.Water, 1)).Exists())
                    biomes.InjectObject(new SceneObject("Lake").AddComponent<LakeController>().SceneObject, BiomeType.Water, 1);

                biomes.QuadBiome = new QuadTree<BiomeTuple>(64, 1, ground);
            });
        }
    }

    public void Wait(double seconds) => _match.Wait(seconds);

    /// <summary>Uses the special, and walks on at once.</summary>
    public bool CanWalkOutOfSpecial()
    {
        _ann.Do(static input => input.SpecialInputDown(null));
        _match.Wait(0.3);
        var keys = _ann.Side.Runtime.Get<InputState>();
        var place = Own.Transform.Position;
        Do(() => keys.SetKey(Key.D, true), 0.6);
        Do(() => keys.SetKey(Key.D, false), 0.1);
        return Vector3.Distance(place, Own.Transform.Position) > 0.1f;
    }

    /// <summary>Uses the skill in a slot, and returns what went wrong; null for nothing.</summary>
    /// <param name="slot">The slot.</param>
    /// <param name="device">The device that the player uses.</param>
    /// <param name="gesture">The movement of the player's finger or hand.</param>
    /// <param name="mishap">What happens to the player meanwhile.</param>
    /// <param name="ticksLate">The ticks from the arrival of the use at the server until the mishap; null for a mishap while the player aims.</param>
    public string? Use(InventorySlotType slot, Device device, Gesture gesture, Mishap mishap = Mishap.None, int? ticksLate = null)
    {
        var (log, skill) = _match.ServerSide.Run(() => (Own.GetOrAddComponent<UseLog>(), Inventory.GetSkillInSlot(slot)!));
        for (var left = LongestWait; left > 0 && !(_ann.Side.Run(() => _ann.Inventory.CanUseSkillInSlot(slot)) && _match.ServerSide.Run(() => Inventory.CanUseSkill(slot))); left -= 0.1)
            _match.Wait(0.1);

        log.Uses.Clear();
        _refusals = 0;
        var grip = new Grip(_ann, _view, slot, device);
        var push = gesture switch { Gesture.Tap => 0, Gesture.HalfPush => 0.5f, _ => 1 };

        // A mouse always points somewhere. On the animal itself, it would cancel.
        Press(grip, device == Device.Mouse ? 1 : 0, SecondsToTap);
        if (push > 0)
            Press(grip, push, SecondsToAim);
        if (gesture == Gesture.Return)
            Press(grip, 0, SecondsToReturn);
        if (mishap != Mishap.None)
            return Suffer(mishap, grip, ticksLate);

        Do(grip.LetGo, 0.25 + 2 * Delay);

        // A stick for songs has one in each direction, and no middle that cancels.
        var isSong = skill.SubCategory == SkillSubCategory.MusicAura;
        var isAimed = (slot.IsWeapon() || skill.IsJoystickEnabled) && !isSong;
        var expected = gesture == Gesture.Return && isAimed && skill.CanCancelHintOnJoystickCenter ? 0 : 1;
        for (var left = LongestWait; left > 0 && log.Uses.Count < expected; left -= 0.1)
            _match.Wait(0.1);

        if (_refusals > 0 || log.Uses.Count != expected)
            return $"{log.Uses.Count} uses in place of {expected}, {_refusals} refusals";
        if (expected == 0 || slot != InventorySlotType.Special)
            return null;
        if (isAimed && push > 0 && gesture != Gesture.Return && (log.Aim.X < ShareOfReach(skill, device) * push - 0.15f || MathF.Abs(log.Aim.Y) > 0.2f))
            return $"aims at {log.Aim}";
        if (skill.SkillData.TryGet(NetworkDataType.Range, out float range) && range <= 0)
            return "hits its own feet";
        if (!skill.IsCancellable && !skill.HasAbilityGraph && Classes.With<CancelsAttribute>().Find(skill.SubCategory) != null)
            return "cannot be ended";

        // Specials hold their player from the tick after their use, of which the client hears later.
        _match.Wait(0.1 + Delay);
        return WaitUntilFree();
    }

    /// <summary>The share of a special's reach at which a fully pushed control aims. A mouse points at a place, which can be nearer than that.</summary>
    private static float ShareOfReach(SkillProfile skill, Device device) =>
        device == Device.Mouse && skill.SkillData.TryGet(NetworkDataType.Range, out float reach) ? Math.Min(Grip.MouseReach / reach, 1) : 1;

    /// <summary>On the server, lets something happen to the player.</summary>
    private void Happen(Mishap mishap)
    {
        switch (mishap)
        {
            case Mishap.Stun:
                Inventory.LockInventory(LockOrigin.Stun, GameConstants.TicksPerSecond, int.MaxValue);
                Own.GetComponent<MovementController>()!.LockMovement(LockOrigin.Stun, GameConstants.TicksPerSecond, int.MaxValue);
                break;
            case Mishap.Death:
            case Mishap.Fall:
                Own.GetComponent<HealthController>()!.TakeDamage(1_000_000, null, ChangeHealthOrigin.DamageRedZone, bypassInvincibility: true, isCritical: false);
                break;
            case Mishap.Water:
                Cover(static _ => new BiomeTuple(BiomeType.Water, 1));
                break;
        }
    }

    /// <summary>Lets something happen while the player aims, or around the tick in which the server hears of the use.</summary>
    /// <returns>What holds the player for ever, what the player sees of the aim, or which button is wrong; null for nothing.</returns>
    private string? Suffer(Mishap mishap, Grip grip, int? ticksLate)
    {
        var usual = FindDifferences();
        if (mishap == Mishap.LostLine)
        {
            _ann.Side.Run(_view.DestroyNow);
            _ann = _match.Return(_ann, "ann");
            _view = ShowControls();
        }
        else
        {
            // The client sends the use at the end of its next frame.
            var accident = new Accident(() => Happen(mishap), ticksLate + (int)Math.Ceiling(Delay * GameConstants.TicksPerSecond) ?? 0);
            _match.ServerSide.Run(() => GameCore.Instance!.GameLoop.AddObserver(accident));
        }

        if (ticksLate == null)
            _match.Wait(0.3 + Delay);

        Do(grip.LetGo, 0.7);
        if (mishap == Mishap.Fall)
            _match.ServerSide.Run(() => Own.GetComponent<HealthController>()!.Revive(null));

        Cover(static _ => new BiomeTuple(BiomeType.BushDefault, 1));
        _match.Wait(0.5 + 2 * Delay);
        return WaitUntilFree() ?? FindDisagreement(usual);
    }

    /// <summary>Waits until nothing holds the player, and returns what still does after a long time.</summary>
    private string? WaitUntilFree()
    {
        var hold = FindHold();
        for (var left = LongestHold; left > 0 && hold != null; left -= 0.25)
        {
            _match.Wait(0.25);
            hold = FindHold();
        }

        return hold;
    }

    /// <summary>What still holds the player, or shows the aim, on either side.</summary>
    private string? FindHold()
    {
        foreach (var (side, name) in ((MatchSide, string)[])[(_match.ServerSide, "the server"), (_ann.Side, "the client")])
        {
            var hold = side.Run(() =>
            {
                var player = side == _ann.Side ? _ann.Own.Exists() ? _ann.Own.SceneObject : null : Own;
                return !player.Exists() ? "is dead"
                    : player.GetComponent<MovementController>() is not { IsLocked: false } ? "cannot move"
                    : player.GetComponent<GameInventoryController>()!.IsInventoryLocked ? "cannot use anything"
                    : side == _ann.Side && Runtime.Current.Scenes.FindAll<SkillHintRenderer>().Any(static hint => hint.GetComponentInChildren<GroundHint>().Exists()) ? "still sees the aim" : null;
            });
            if (hold != null)
                return $"{hold} on {name}";
        }

        return null;
    }

    /// <summary>What the client's buttons show otherwise than the server decides, for more than a second. What has always differed does not count.</summary>
    private string? FindDisagreement(Dictionary<string, string> usual)
    {
        var found = FindDifferences();
        for (var left = SecondsToAgree; left > 0 && found.Keys.Except(usual.Keys).Any(); left -= 0.25)
        {
            _match.Wait(0.25);
            var now = FindDifferences();
            found = now.Where(one => found.ContainsKey(one.Key)).ToDictionary();
        }

        return found.Where(one => !usual.ContainsKey(one.Key)).Select(static one => $"{one.Key} is {one.Value}").FirstOrDefault();
    }

    /// <summary>Compares what client and server answer to all questions about the player's skills.</summary>
    private Dictionary<string, string> FindDifferences()
    {
        var (here, there) = (Ask(_ann.Side), Ask(_match.ServerSide));
        return here.Where(one => !IsSame(one.Value, there[one.Key])).ToDictionary(static one => one.Key, one => $"{one.Value} instead of {there[one.Key]}");

        Dictionary<string, string> Ask(MatchSide side) => side.Run(() => _knowledge.Of([side.Find(_ann.Own!).GetComponent<GameInventoryController>()!]));
    }

    /// <summary>Whether two answers agree. Ticks and shares of a time may differ by the delay of the line.</summary>
    private bool IsSame(string one, string other) =>
        one == other || (double.TryParse(one, CultureInfo.InvariantCulture, out var here) && double.TryParse(other, CultureInfo.InvariantCulture, out var there)
            && (Math.Abs(here - there) <= (one.Contains('.') ? 0.1 : 2 + 2 * Delay / SecondsPerTick) || Math.Max(here, there) < 0));

    private SceneObject ShowControls()
    {
        _ann.Do(input => input.OnSlotError += (_, _) => _refusals++);
        return _ann.Side.Run(static () => Runtime.Current.Get<AssetDatabase>().Load<SceneObject>("GameplayView")!.Instantiate());
    }

    private void Take(SkillObject skill, SkillRarity rarity) => Inventory.AddSkill(skill.GetSkillProfile(rarity)!, out _);

    /// <summary>Holds the control, and follows the animal on the screen with the mouse, as the camera moves.</summary>
    private void Press(Grip grip, float push, double seconds)
    {
        for (var left = seconds; left > 0.01; left -= 0.05)
            Do(() => grip.Press(push), 0.05);
    }

    private void Do(Action action, double seconds)
    {
        _ann.Side.Run(action);
        _match.Wait(seconds);
    }
}

/// <summary>Does something once, in the middle of a tick.</summary>
internal sealed class Accident(Action happen, int ticksToWait) : IGameFixedUpdateObserver
{
    public void FixedUpdateLoop()
    {
        if (ticksToWait-- == 0)
            happen();
    }
}

/// <summary>Records on the server which skills its player uses.</summary>
internal sealed class UseLog : Component, ISkill, ISpecialServer
{
    public List<InventorySlotType> Uses { get; } = [];

    /// <summary>The direction of the last special.</summary>
    public Vector2 Aim { get; private set; }

    public void OnSkillUsed(SkillProfile skillProfile, InventorySlotType slot, int tick)
    {
        if (slot != InventorySlotType.Special)
            Uses.Add(slot);
    }

    public void OnSpecialUsed(SpecialGameInput specialGameInput, SkillProfile skill)
    {
        Uses.Add(InventorySlotType.Special);
        Aim = specialGameInput.MoveDir;
    }
}
