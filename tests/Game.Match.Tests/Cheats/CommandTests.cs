/*
 * Sends the testers' commands from real clients to a dedicated server and checks their effect
 * there or on the clients. In the first test cheats are allowed on all sides, and Try sends each
 * order, waits for its condition and notes which commands were used. The steps share one match and
 * build on each other, so their order matters: health, bots and the state of the match carry over.
 * The second test leaves cheats off, sends everything to each component of the player, and expects
 * the state of the match to stay as it was.
 */
using System.Numerics;
using System.Reflection;
using System.Runtime.CompilerServices;
using Engine.Network;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Cheats;
using Game.Match.Drops;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Hosting;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Status;
using Game.Match.Tests.Flow;
using Game.Match.Visibility;

namespace Game.Match.Tests.Cheats;

/// <summary>Sends all commands of testers to the server, one after the other in one match.</summary>
public sealed class CommandTests : IDisposable
{
    /// <summary>
    /// The longest time in the match that Try waits for a command to take effect.
    /// </summary>
    private const double SecondsToAct = 5;

    /// <summary>
    /// The commands are found by their attribute, so a new one joins both tests by itself. The
    /// first test then fails until the command is tried there.
    /// </summary>
    private static readonly string[] AllCommands =
        [.. typeof(DebugInputController).GetMethods().Where(static method => method.GetCustomAttribute<ServerCallAttribute>() != null).Select(static method => method.Name)];

    /// <summary>
    /// The long lobby leaves time for both players to join, so that the command starts the match
    /// and not the timer.
    /// </summary>
    private readonly OpenMatch _match = OpenMatch.Dedicated(lobbySeconds: 60);
    /// <summary>
    /// Filled by Try and compared with AllCommands at the end of the first test.
    /// </summary>
    private readonly HashSet<string> _tried = [];

    private PlayersCollection Players => _match.Referee.PlayersCollection;

    public void Dispose() => _match.Dispose();

    [Fact]
    public void Each_command_does_on_the_server_what_it_says()
    {
        _match.ExpectsErrors = true;
        Allow(_match.ServerSide);
        var (ann, bob) = (Join("ann"), Join("bob"));
        Try(ann, static own => own.CmdForceStartMatch(), () => _match.Referee.State == MatchState.Running);
        Try(ann, static own => own.CmdToggleAllBotsMovement(), () => _match.Referee.Cheats.AreBotsStill);
        Try(ann, static own => own.CmdToggleAllBotsAttack(), () => _match.Referee.Cheats.AreBotsPeaceful);
        Try(ann, static own => own.CmdToggleRedZone(), () => ann.Side.Core.RedZoneHolder.Behaviour!.RedZoneIsPaused);
        // Each side has a runtime of its own, so the same question gets different answers on the
        // server and on the client.
        Assert.Equal((true, false), (_match.ServerSide.Run(HasRedZone), ann.Side.Run(HasRedZone)));

        // Only a deathmatch ends by points.
        Try(ann, static own => own.CmdFinishTDMMatch(win: true), () => _match.Referee.State == MatchState.Running);

        var health = PartOf<HealthController>("ann");
        var full = health.MaxHealth;
        Try(ann, static own => own.CmdTakeDamage(500), () => health.CurrentHealth == full - 500);
        // The amounts add up over the steps: 500 taken and 200 given back leave 300 missing.
        Try(ann, static own => own.CmdHeal(200), () => health.CurrentHealth == full - 300);
        Try(ann, static own => own.CmdGiveSelfShield(150), () => health.CurrentShield == 150);
        Try(ann, static own => own.CmdReduceMaxHealth(10), () => health.MaxHealth == full * 9 / 10);
        Try(ann, static own => own.CmdResetMaxHealth(), () => health.MaxHealth == full);

        var inventory = PartOf<GameInventoryController>("ann");
        var weapon = inventory.GetSupportedCategory(InventorySlotType.SecondWeapon);
        Try(ann, static own => own.CmdAddHeal(), () => inventory.QuantityOfHealthKit() == 1);
        // Each order starts from the result of the last: up to Uncommon, up to Rare and back down.
        // An empty slot gives null, which equals no rarity.
        foreach (var (isUpgrade, expected) in new[] { (true, SkillRarity.Uncommon), (true, SkillRarity.Rare), (false, SkillRarity.Uncommon), (false, SkillRarity.Uncommon) })
            Try(ann, own => own.CmdUpdateWeapon(isUpgrade, weapon), () => inventory.GetSkillInSlot(InventorySlotType.SecondWeapon)?.Rarity == expected);

        var lying = Count<DroppableController>();
        Try(ann, static own => own.CmdDropHealthKit(), () => Count<DroppableController>() == lying + 1);
        // The count still starts from before the health kit, which is one of the new drops. More
        // than 5 therefore asks for at least five others.
        Try(ann, static own => own.CmdDropAllConsumables(), () => Count<DroppableController>() > lying + 5);

        var guards = Players.GuardsInGame.Count;
        Try(ann, static own => own.CmdSpawnGuard(own.Transform.Position, 300), () => Players.GuardsInGame.Count == guards + 1);
        Try(ann, static own => own.CmdSpawnUniqueGuard(own.Transform.Position), () => Players.GuardsInGame[^1].GetComponent<PlayerController>()!.IsGuardUnique);

        Try(ann, static own => Spawn(own, CharacterEnum.Lion, isAlly: true), () => Latest.CharacterKey == "lion" && Latest.TeamId == "ann" && Latest.CharacterLevel == 4);
        var ally = Players.BotsInGame[^1];
        // The body may be gone by the time of the check, so a missing health component counts as
        // dead, too.
        Try(ann, static own => own.CmdKillTeam(), () => ally.GetComponent<HealthController>() is not { } left || left.IsReallyDead());
        Assert.False(health.IsDead());

        Try(ann, static own => Spawn(own, CharacterEnum.Crocodile, isAlly: false), () => Latest.CharacterKey == "crocodile" && Latest.TeamId != "ann");
        var rival = Players.BotsInGame[^1];
        Try(ann, static own => own.CmdGiveShield(own.Transform.Position, 10, 250), () => rival.GetComponent<HealthController>()!.CurrentShield == 250);
        // The bot may have no weapon yet. FindWeapon then gives null, for which the comparison is
        // false, and Try goes on waiting.
        Try(ann, static own => Spawn(own, CharacterEnum.Owl, isAlly: false, interval: 1), () => Latest.CharacterKey == "owl" && FindWeapon(Players.BotsInGame[^1]) > SkillRarity.Uncommon);
        var dummy = Players.BotsInGame[^1];
        // The bot that came last goes first, so the dummy has to be checked before the rival.
        Try(ann, static own => own.CmdUnspawnBot(), () => !Players.BotsInGame.Contains(dummy));
        Try(ann, static own => own.CmdUnspawnBot(), () => !Players.BotsInGame.Contains(rival));

        // This server does not have the gorilla, and bots cannot play the frog.
        foreach (var animal in new[] { CharacterEnum.Gorilla, CharacterEnum.Frog })
            Try(ann, own => Spawn(own, animal, isAlly: false), () => ann.Side.Log.Exists(entry => entry.Text == $"No bot can play {animal}."));

        Try(ann, static own => own.CmdBarrelUp(), () => PartOf<VisibilityController>("ann").HasType(VisibilityType.Barrel));
        Try(ann, static own => own.CmdToggleBlind(), () => ann.Own!.GetComponent<VisibilityController>()!.IsBlind);
        Try(ann, static own => own.CmdToggleBlind(), () => !ann.Own!.GetComponent<VisibilityController>()!.IsBlind);
        Try(ann, static own => own.CmdGetDizzy(), () => PartOf<DrunkController>("ann").IsActive);
        Try(ann, static own => own.CmdUseDizzy(true), () => bob.Side.Run(static () => Runtime.Current.Get<DebugOptionsCheats>().UseDizzy));
        // The same command as above now has another effect, because UseDizzy has been switched on
        // in between.
        Try(ann, static own => own.CmdGetDizzy(), () => ann.Own!.GetComponent<TimedShootModifier>()!.IsActive);
        Try(ann, static own => own.CmdLogCharacterSpeed(), () => ann.Side.Log.Exists(static entry => entry.Text.StartsWith("Ground Speed: ", StringComparison.Ordinal)));

        // One opponent has to be left, so that the match goes on until CmdKillBots ends it below.
        Try(ann, static own => own.CmdLeave1Bot(), () => Players.BotsInGame.Count + Players.GuardsInGame.Count == 1);
        Try(ann, static own => own.CmdForceReconnectAsSpectator(), static () => true);

        // Each med-kit saves the player once, and she may pick up others where she stands.
        for (var lives = 0; lives < 10 && !health.IsReallyDead(); lives++)
        {
            // Nothing can be awaited here, because a med-kit may undo the death. The loop looks at
            // the health itself.
            Try(ann, static own => own.CmdKillMePlease(), static () => true);
            _match.Wait(1);
        }

        Assert.True(health.IsReallyDead());
        _match.Wait(6);
        // Being dead does not yet report the player's exit. The call must appear only after the
        // match has finished.
        Assert.DoesNotContain("metagame.matchRemote.playerExitRoom", _match.Cluster.Calls);

        // Dead players can send commands, too.
        Try(ann, static own => own.CmdKillBots(), () => _match.Referee.State == MatchState.Finish);
        _match.Wait(1);
        Assert.Contains("metagame.matchRemote.playerExitRoom", _match.Cluster.Calls);
        // The error may cost only its sender the connection, so the other player is checked as
        // well.
        Try(bob, static own => own.CmdForceServerError(), () => !bob.Side.NetworkClient.IsConnected && ann.Side.NetworkClient.IsConnected);

        // Exactly one command stays untried. A new command that no step uses shows up here by
        // name.
        Assert.Equal([nameof(DebugInputController.CmdRecieveHit)], AllCommands.Except(_tried));
        Assert.Empty(_match.ServerErrors.Lines);
    }

    /// <summary>A modified client can send commands to every component that the server has of its player.</summary>
    [Fact]
    public void A_server_without_cheats_obeys_none_of_them()
    {
        _match.ExpectsErrors = true;
        var ann = Join("ann");
        // This outlasts the lobby, so the snapshot below is taken after the start by timer.
        _match.Wait(60);
        var health = PartOf<HealthController>("ann");
        var (before, lying) = (Look(), Count<DroppableController>());
        var own = ann.Own!.GetComponent<DebugInputController>()!;
        // The slot says which component of the player a call is meant for. It is not public, so it
        // is set by reflection.
        var slot = typeof(NetworkBehaviour).GetProperty("Slot", BindingFlags.Instance | BindingFlags.NonPublic)!;
        // Goes through the index of each component that the server's player has, and sends all
        // commands to each.
        for (var i = 0; i < PartOf<PlayerController>("ann").SceneObject.Components.Count; i++)
        {
            slot.SetValue(own, i);
            ann.Side.Run(() =>
            {
                foreach (var command in AllCommands.Select(static name => typeof(DebugInputController).GetMethod(name)!))
                    command.Invoke(own, [.. command.GetParameters().Select(parameter => ValueOf(parameter.ParameterType, own))]);

                // This setting travels as a message of its own and not as a command, so it is sent
                // and checked separately.
                ann.Side.NetworkClient.Send(new StatusSystemDebuggerSetupMessage(true, [1], [1]));
            });
            _match.Wait(0.2);
        }

        Assert.Equal(before, Look());
        // Drops may be picked up in the meantime, but no command may add one.
        Assert.InRange(Count<DroppableController>(), 0, lying);
        Assert.False(_match.ServerSide.Run(static () => Runtime.Current.Get<DebugOptionsCheats>().StatusSystemDebug));

        // The tuple is boxed but still compared by value, so two snapshots are equal only if each
        // entry is.
        object Look() => (
            _match.Referee.State, Players.AllInGamePlayers.Count, Players.GuardsInGame.Count, health.CurrentHealth, health.CurrentShield, health.MaxHealth,
            _match.Referee.Cheats.AreBotsStill, _match.Referee.Cheats.AreBotsPeaceful, _match.ServerSide.Core.RedZoneHolder.Behaviour!.RedZoneIsPaused,
            PartOf<GameInventoryController>("ann").GetWeaponsCount(), PartOf<VisibilityController>("ann").IsBlind, PartOf<TimedShootModifier>("ann").IsActive);
    }

    /// <summary>Whether the console offers its commands for the red zone.</summary>
    private static bool HasRedZone() => Runtime.Current.Get<DebugOptionsCheats>().HasRedZone;

    /// <summary>
    /// Picks an argument by the type of the parameter, so (bool, SkillCategory) becomes true and
    /// Bow. Types not listed get an empty string array. A command with a new kind of parameter
    /// needs a case here, because Invoke throws on an argument that does not fit.
    /// </summary>
    private static object ValueOf(Type type, DebugInputController own) =>
        type == typeof(int) ? 500
        : type == typeof(float) ? 5f
        : type == typeof(bool) ? true
        : type == typeof(Vector3) ? own.Transform.Position
        : type == typeof(CharacterEnum) ? CharacterEnum.Lion
        : type == typeof(SkillCategory) ? SkillCategory.Bow
        : Array.Empty<string>();

    /// <summary>
    /// The level of 4 is what the first test expects of the lion's profile.
    /// </summary>
    private static void Spawn(DebugInputController own, CharacterEnum animal, bool isAlly, float interval = 0) =>
        own.CmdSpawnBot(animal, own.Transform.Position, 4, 300, 300, isAlly, interval, useWeapons: true, usePrimal: false, ["shoes", "nonsense"]);

    private static SkillRarity? FindWeapon(SceneObject player) => player.GetComponent<GameInventoryController>()!.GetSkillInSlot(InventorySlotType.FirstWeapon)?.Rarity;

    /// <summary>
    /// Has to be called for each side, since the setting lives in that side's runtime.
    /// </summary>
    private static void Allow(MatchSide side) => side.Run(static () => Runtime.Current.Get<ServerDefines>().CheatsEnabled = true);

    /// <summary>
    /// Read afresh on each use, so a condition in Try sees a new bot as soon as it is added. There
    /// must be at least one bot.
    /// </summary>
    private PlayerProfile Latest => Players.BotsInGame[^1].GetComponent<PlayerController>()!.Profile!;

    /// <summary>
    /// The visitor is announced first, because cheats have to be allowed on her side before she
    /// connects.
    /// </summary>
    private Visitor Join(string name)
    {
        var visitor = _match.Announce(name);
        Allow(visitor.Side);
        visitor.Connect();
        _match.Wait(2);
        return visitor;
    }

    /// <summary>The server's component of a player.</summary>
    private T PartOf<T>(string name) where T : Component => Players.RealPlayersPool.GetPlayerObject(name)!.GetComponent<T>()!;

    private int Count<T>() where T : Component => _match.ServerSide.Run(static () => Runtime.Current.Scenes.FindAll<T>().Count());

    /// <summary>
    /// Sends the order from the player's client and polls until the condition holds. The compiler
    /// passes the source of the order as text, which serves to note the commands used and to name
    /// the step when it fails.
    /// </summary>
    private void Try(Visitor player, Action<DebugInputController> order, Func<bool> isDone, [CallerArgumentExpression(nameof(order))] string text = "")
    {
        // A command counts as tried if its name occurs in the source: "own.CmdHeal(200)" marks
        // CmdHeal.
        _tried.UnionWith(AllCommands.Where(text.Contains));
        // Orders that go through the Spawn helper do not contain the name of its command, so it is
        // added by hand.
        if (text.Contains(nameof(Spawn) + "(", StringComparison.Ordinal))
            _tried.Add(nameof(DebugInputController.CmdSpawnBot));

        player.Side.Run(() => order(player.Side.NetworkClient.LocalPlayer!.GetComponent<DebugInputController>()!));
        // Advances in steps of 0.05 seconds, about 100 at most, and stops early. A condition that
        // already holds is accepted without a wait.
        for (var left = SecondsToAct; left > 0 && !isDone(); left -= 0.05)
            _match.Wait(0.05);

        Assert.True(isDone(), text);
    }
}
