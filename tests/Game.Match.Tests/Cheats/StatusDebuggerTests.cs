/*
 * Checks the tester's debugger for statuses, first across the network and then on the server's
 * debug entries alone. In the first test the client picks a status and a value and sends that
 * choice with a button, after which the server applies the status and the client must receive a
 * report. Both tests work through Entries and Set, which use the console of whichever side is
 * running.
 */
using Game.Match.Cheats;
using Game.Match.Effects;
using Game.Match.Hosting;
using Game.Match.Status;
using Game.Match.Tests.Flow;
using Game.Platform.Cheats;

namespace Game.Match.Tests.Cheats;

public sealed class StatusDebuggerTests : IDisposable
{
    private readonly OpenMatch _match = OpenMatch.Dedicated();

    public void Dispose() => _match.Dispose();

    [Fact]
    public void The_server_tells_testers_of_the_statuses_that_they_have_picked()
    {
        var ann = _match.Announce("ann");
        // Both sides need the flag before the player connects.
        foreach (var side in new[] { _match.ServerSide, ann.Side })
            side.Run(static () => Runtime.Current.Get<ServerDefines>().CheatsEnabled = true);

        ann.Connect();
        _match.Wait(4);
        Set(ann.Side, "Status: SlowDownStatusBehaviour");
        Set(ann.Side, "Value: SpeedTierStatusValue");
        Set(ann.Side, "Enable Debugger");
        // The switches are set first, since this press hands the finished choice to the server.
        ann.Side.Run(static () => Entries.OfType<ActionEntry>().Single(static entry => entry.Name == "Update Server Setup").Press());
        _match.Wait(0.2);

        var own = _match.Referee.PlayersCollection.RealPlayersPool.GetPlayerObject("ann")!.GetComponent<StatusSystem>()!;
        // The status is applied on the server, so the text below can reach the client only as a
        // report.
        _match.ServerSide.Run(() => own.Apply(Runtime.Current.Get<AssetDatabase>().Load<StatusBehaviour>("SlowDownStatusBehaviour")!, 100, null, null, EffectType.None));
        _match.Wait(0.3);
        var report = Assert.Single(ann.Side.Run(static () => Runtime.Current.Get<StatusReports>().Players));
        Assert.True(report.IsOwn);
        Assert.StartsWith("SlowDownStatusBehaviour: Active Count (1)\nSpeedTierStatusValue: Value = ", report.Text);
    }

    [Fact]
    public void With_five_picked_the_others_are_out_of_the_way()
    {
        var side = _match.ServerSide;
        var all = Picks();
        Assert.True(all.Length > 28);
        // Picks the entries 0, 7, 14, 21 and 28, which is why more than 28 must exist.
        for (var i = 0; i < 5; i++)
            Set(side, all[i * 7]);

        Assert.Equal([all[0], all[7], all[14], all[21], all[28]], Picks());
        // The same assignment on an entry already picked must bring the whole list back.
        Set(side, all[7]);
        Assert.Equal(all, Picks());

        // Names with a colon and a space are the picks; "Enable Debugger", for one, is left out.
        string[] Picks() => side.Run(static () =>
            Entries.Where(static entry => entry.Name.Contains(": ", StringComparison.Ordinal)).OrderBy(static entry => entry.Sort).Select(static entry => entry.Name).ToArray());
    }

    private static IEnumerable<DebugEntry> Entries => Runtime.Current.Get<DebugConsole>().EntriesOf(DebugPages.Cheats);

    private static void Set(MatchSide side, string name) => side.Run(() => Entries.OfType<SwitchEntry>().Single(entry => entry.Name == name).Value = true);
}
