/*
 * Plays the special of each animal through the real path of input: a finger moves the stick of a
 * client, the use reaches a dedicated server, and a SpecialLog on the server's player object
 * records it. Use collects complaints in _faults instead of asserting, so one run reports on all
 * animals and the theory asserts once at the end. One match serves all uses, so each use sets the
 * ground, the place and the refusals anew before it touches the stick.
 */
using System.Numerics;
using Engine.Input;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Hosting;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Tests.Flow;
using Game.Screens.Hud;

namespace Game.Screens.Tests.Hud;

/// <summary>Uses all specials with the stick, on a client of a dedicated server. The aim itself must not get in their way.</summary>
public sealed class SpecialAimTests : IDisposable
{
    private static readonly CharacterEnum[] Animals = [.. Enum.GetValues<CharacterEnum>().Where(static animal => animal > CharacterEnum.None)];

    /// <summary>
    /// Limits the wait for a lock to end, in simulated seconds: at most 32 steps of 0.25.
    /// </summary>
    private const double SecondsOfLongestSpecial = 8;

    private readonly OpenMatch _match;
    private readonly Visitor _ann;
    private readonly WeaponJoystick _stick;
    private readonly List<string> _faults = [];
    /// <summary>
    /// Slot errors that the client has raised since Use last set this to zero.
    /// </summary>
    private int _refusals;

    /// <summary>
    /// Asks the server's objects anew at each access, so the waiting loop in Use sees the state
    /// after each step. Either lock alone counts.
    /// </summary>
    private bool IsLocked => _match.ServerSide.Run(() => Own.GetComponent<MovementController>()!.IsLocked || Own.GetComponent<GameInventoryController>()!.IsInventoryLocked);

    private SceneObject Own => _match.Referee.PlayersCollection.RealPlayersPool.GetPlayerObject("ann")!;

    public SpecialAimTests()
    {
        ContentTypes.Include(typeof(GameplayView).Assembly);
        _match = OpenMatch.Dedicated(delay: 0.05, animals: [.. Animals.Select(static animal => animal.ToCharacterId()!)]);
        _match.ServerSide.Run(static () => Runtime.Current.Get<ServerDefines>().CheatsEnabled = true);
        _ann = _match.Join("ann");
        _ann.Do(input => input.OnSlotError += (_, _) => _refusals++);
        // Inactive objects are searched too, since the stick need not be active right after the
        // view is created.
        _stick = _ann.Side.Run(static () => Runtime.Current.Get<AssetDatabase>().Load<SceneObject>("GameplayView")!.Instantiate())
            .GetComponentsInChildren<WeaponJoystick>(includeInactive: true).First(static stick => stick.Name == "Special");
        _match.Wait(1.5);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Each_special_does_what_its_player_aims_or_taps(bool isAimed)
    {
        foreach (var animal in Animals)
            Use(animal, isAimed, static _ => new BiomeTuple(BiomeType.BushDefault, 1));

        // Beside water, the elephant fills its trunk, which gives it another special.
        Use(CharacterEnum.Elephant, isAimed, static box => Math.Abs(box.Up + box.Down) is > 2 and < 8 ? new BiomeTuple(BiomeType.Water, 1) : default, seconds: 3);
        Assert.Empty(_faults);
        new ObjectTraces().AssertNoneIsCalledAfterItsEnd(_match.ServerSide.Runtime);
        new ObjectTraces().AssertNoneIsCalledAfterItsEnd(_ann.Side.Runtime);
    }

    public void Dispose() => _match.Dispose();

    private void Use(CharacterEnum animal, bool isAimed, Func<BoundBox, BiomeTuple> ground, double seconds = 0.4)
    {
        // Server and client each hold a biome tree of their own, so the same ground is set on both
        // sides.
        _match.ServerSide.Run(() =>
        {
            _match.Referee.ChangeCharacter(Own.GetComponent<PlayerController>()!, animal, [], []);
            Own.GetComponent<MovementController>()!.SyncWarp(default);
            GameCore.Instance!.BiomeManager.QuadBiome = new QuadTree<BiomeTuple>(64, 1, ground);
        });
        _ann.Side.Run(() => GameCore.Instance!.BiomeManager.QuadBiome = new QuadTree<BiomeTuple>(64, 1, ground));
        _match.Wait(seconds);
        // A new log starts empty, so whatever it holds after the touches belongs to this use.
        var log = _match.ServerSide.Run(() => Own.AddComponent<SpecialLog>());
        _refusals = 0;
        var middle = _ann.Side.Run(() => Finger.CenterOf(_stick));
        // A drag of 120 to the right should give an aim near (1, 0), hence the limit of 0.9 below.
        // A tap ends where it began.
        var end = middle + new Vector2(isAimed ? 120 : 0, 0);
        Touch(TouchPhase.Began, middle);
        Touch(TouchPhase.Moved, end, isAimed ? 0.4 : 0.05);
        Touch(TouchPhase.Ended, end, 0.5);
        // The list pattern fits exactly one use, so none and two are both faults. It also binds
        // aim and skill for the branches below, of which the first that fits is reported.
        if (_refusals > 0 || log.Uses is not [var (aim, skill)])
            _faults.Add($"{animal}: {log.Uses.Count} uses and {_refusals} refusals");
        else if (isAimed && skill.IsJoystickEnabled && aim.X < 0.9f)
            _faults.Add($"{animal}: aims at {aim}");
        else if (skill.SkillData.TryGet(NetworkDataType.Range, out float range) && range <= 0)
            _faults.Add($"{animal}: hits its own feet");
        else if (!skill.IsCancellable && !skill.HasAbilityGraph && Classes.With<CancelsAttribute>().Find(skill.SubCategory) != null)
            _faults.Add($"{animal}: cannot end its special");

        for (var waited = 0.0; IsLocked && waited < SecondsOfLongestSpecial; waited += 0.25)
            _match.Wait(0.25);

        if (IsLocked)
            _faults.Add($"{animal}: can neither walk nor fight any more");
    }

    /// <summary>
    /// Time must pass after each phase, or the next one would replace it before the client has run
    /// a frame with it.
    /// </summary>
    private void Touch(TouchPhase phase, Vector2 place, double seconds = 0.05)
    {
        _ann.Side.Run(() => Runtime.Current.Get<InputState>().SetTouch(1, phase, place));
        _match.Wait(seconds);
    }
}

internal sealed partial class SpecialLog : GameBehaviour, ISpecialServer
{
    public List<(Vector2 Aim, SkillProfile Skill)> Uses { get; } = [];

    public void OnSpecialUsed(SpecialGameInput specialGameInput, SkillProfile skill) => Uses.Add((specialGameInput.MoveDir, skill));
}
