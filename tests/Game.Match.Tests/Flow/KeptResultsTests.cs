using Game.Account.Matches;
using Game.Account.Routes;
using Game.Match.Flow;
using Game.Testing;
using Protos;

namespace Game.Match.Tests.Flow;

public sealed class KeptResultsTests : RuntimeTest
{
    private readonly ScriptedCluster _cluster = new();
    private readonly List<string> _accepted = [];

    private string Folder => Path.Combine(Runtime.Options.PersistentFolder, "results");

    /// <summary>The match server is killed, and the metagame server was away all the time.</summary>
    [Fact]
    public async Task What_a_match_server_leaves_behind_another_one_sends()
    {
        var dying = new KeptResults(Folder);
        dying.Keep(new PlayerExitArgs { MatchID = "m", PlayerID = "ann", RankPosition = 4 });
        dying.Keep(new PlayerExitArgs { MatchID = "m", PlayerID = "bob" });
        dying.Forget(new PlayerExitArgs { MatchID = "m", PlayerID = "bob" });
        Assert.Empty(await Send());

        // A power cut has left half of one.
        File.WriteAllBytes(Path.Combine(Folder, "half.result"), [10, 80]);
        foreach (var file in Directory.GetFiles(Folder))
            File.SetLastWriteTimeUtc(file, File.GetLastWriteTimeUtc(file).AddMinutes(-1));

        // Nobody is there yet.
        Assert.Empty(await Send());
        _cluster.Answers["metagame.matchRemote.playerExitRoom"] = args =>
        {
            var result = (PlayerExitArgs)args;
            _accepted.Add($"{result.PlayerID} {result.RankPosition}");
            return new PlayerExitAnswer { Code = QuenzaCodes.Ok };
        };
        Assert.True(dying.AreForgotten);
        Assert.Equal(["ann 4"], await Send());
        Assert.Equal(["ann 4"], await Send());
        Assert.False(dying.AreForgotten);
    }

    private async Task<List<string>> Send()
    {
        await new KeptResults(Folder).SendRest(IMatchRemote.Over(_cluster));
        return _accepted;
    }
}
