/*
 * Plays matches between a dedicated server and one client, "ann", and checks that the client's
 * cheat buttons and keys take effect on the server. Join sets the permission on both sides,
 * connects the player and lets the match run. The tests then act inside the client's Side.Run, let
 * time pass with Wait, and read the outcome from the Referee or the server's own objects, so the
 * Wait between act and check must stay.
 */
using Engine.Input;
using Game.Match.Animals;
using Game.Match.Cheats;
using Game.Match.Health;
using Game.Match.Hosting;
using Game.Match.Players;
using Game.Match.Tests.Flow;
using Game.Platform.Cheats;

namespace Game.Match.Tests.Cheats;

/// <summary>Presses the testers' buttons and keys on the client.</summary>
public sealed class ControlTests : IDisposable
{
    /// <summary>Buttons that the menus answer as well.</summary>
    private static readonly string[] Silent = ["SwitchToCharacter"];

    private readonly OpenMatch _match = OpenMatch.Dedicated();

    public void Dispose() => _match.Dispose();

    [Fact]
    public void Buttons_and_keys_act_in_a_match_whose_server_allows_cheats()
    {
        var ann = Join(isAllowed: true);
        var health = _match.Referee.PlayersCollection.RealPlayersPool.GetPlayerObject("ann")!.GetComponent<HealthController>()!;
        // The sequences must be equal, so a button that is not heard fails here by its name unless
        // it is listed in Silent.
        Assert.Equal(Silent, Buttons(ann).Where(static button => !button.IsHeard).Select(static button => button.Name));

        ann.Side.Run(() => Find(ann, "TakeDamage").Press());
        _match.Wait(0.3);
        Assert.Equal(health.MaxHealth - 300, health.CurrentHealth);
        // The keys stay down for the whole wait, yet health must rise by exactly 100: from 300
        // below the maximum to 200 below.
        ann.Side.Run(static () =>
        {
            var input = Runtime.Current.Get<InputState>();
            input.SetKey(Key.Shift, isDown: true);
            input.SetKey(Key.X, isDown: true);
            Runtime.Current.Loop.On(FramePhase.Messages, () => Runtime.Current.Get<DebugConsole>().HearKeys(input), order: 2000);
        });
        _match.Wait(0.3);
        Assert.Equal(health.MaxHealth - 200, health.CurrentHealth);

        // Two presses within a frame count as one.
        ann.Side.Run(() =>
        {
            // A toggle makes a double count visible, as the second press would take back the
            // first.
            var button = Find(ann, "ToggleAllBotsAttack");
            button.Press();
            button.Press();
        });
        _match.Wait(0.3);
        Assert.True(_match.Referee.Cheats.AreBotsPeaceful);

        // The animal must be picked before the spawn button is pressed. The newest bot is then
        // read as the last in BotsInGame.
        ann.Side.Run(static () => Runtime.Current.Get<DebugOptionsQA>().BotCharacter = CharacterEnum.Lion);
        ann.Side.Run(() => Find(ann, "SpawnBot").Press());
        _match.Wait(0.3);
        Assert.Equal("lion", _match.Referee.PlayersCollection.BotsInGame[^1].GetComponent<PlayerController>()!.Profile!.CharacterKey);

        // No button is pressed here: setting the option on the client must by itself change the
        // server's own instance.
        ann.Side.Run(static () => Runtime.Current.Get<DebugOptionsCheats>().UseDizzy = true);
        _match.Wait(0.3);
        Assert.True(_match.ServerSide.Run(static () => Runtime.Current.Get<DebugOptionsCheats>().UseDizzy));

        ann.Leave();
        Assert.DoesNotContain(Buttons(ann), static button => button.IsHeard);
    }

    [Fact]
    public void Where_the_server_allows_none_all_of_them_are_grey()
    {
        var ann = Join(isAllowed: false);
        Assert.DoesNotContain(Buttons(ann), static button => button.IsHeard);
        Assert.DoesNotContain(ann.Side.Log, static entry => entry.Text.StartsWith("Command", StringComparison.Ordinal));
    }

    /// <summary>All buttons that testers have in a match.</summary>
    private static ActionEntry[] Buttons(Visitor player) => player.Side.Run(static () => Runtime.Current.Get<DebugConsole>().EntriesOf(DebugPages.QA).OfType<ActionEntry>().ToArray());

    /// <summary>
    /// Throws if the name is missing or occurs twice. Buttons enters the client's side itself, so
    /// calls from within Side.Run nest.
    /// </summary>
    private static ActionEntry Find(Visitor player, string name) => Buttons(player).Single(button => button.Name == name);

    /// <summary>
    /// The client's own flag is set to true in either case, so grey buttons can only come from the
    /// server's setting, which has to be in place before Connect.
    /// </summary>
    private Visitor Join(bool isAllowed)
    {
        _match.ServerSide.Run(() => Runtime.Current.Get<ServerDefines>().CheatsEnabled = isAllowed);
        var ann = _match.Announce("ann");
        ann.Side.Run(static () => Runtime.Current.Get<ServerDefines>().CheatsEnabled = true);
        ann.Connect();
        _match.Wait(4);
        return ann;
    }
}
