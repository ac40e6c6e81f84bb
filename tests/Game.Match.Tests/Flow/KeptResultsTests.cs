/*
 * Checks that results of players which could not be delivered survive on disk and are sent later.
 * Keep writes a result into a folder and Forget removes it; SendRest, called through Send with a
 * new KeptResults, delivers what lies there. The folder is the only link between the two objects,
 * just as between two server processes. The tests change the files' times to make results look
 * older, and script the metagame server's answers through _cluster.
 */
using Game.Account.Matches;
using Game.Account.Routes;
using Game.Match.Flow;
using Game.Testing;
using Protos;

namespace Game.Match.Tests.Flow;

public sealed class KeptResultsTests : RuntimeTest
{
    private readonly ScriptedCluster _cluster = new();
    /// <summary>
    /// What the scripted metagame server has accepted, over all calls of Send within a test.
    /// </summary>
    private readonly List<string> _accepted = [];

    private string Folder => Path.Combine(Runtime.Options.PersistentFolder, "results");

    /// <summary>The match server is killed, after the metagame server could not be reached for its whole life.</summary>
    [Fact]
    public async Task What_a_match_server_leaves_behind_another_one_sends()
    {
        var dying = new KeptResults(Folder);
        dying.Keep(new PlayerExitArgs { MatchID = "m", PlayerID = "ann", RankPosition = 4 });
        dying.Keep(new PlayerExitArgs { MatchID = "m", PlayerID = "bob" });
        dying.Forget(new PlayerExitArgs { MatchID = "m", PlayerID = "bob" });
        // No answer is scripted yet, so nothing can be delivered, and Ann's result has to stay for
        // a later attempt.
        Assert.Empty(await Send());

        // A power cut has left an incomplete file.
        File.WriteAllBytes(Path.Combine(Folder, "half.result"), [10, 80]);
        // Dates the files back by a minute, so that they look left behind and not just written.
        foreach (var file in Directory.GetFiles(Folder))
            File.SetLastWriteTimeUtc(file, File.GetLastWriteTimeUtc(file).AddMinutes(-1));

        // The metagame server does not answer yet.
        Assert.Empty(await Send());
        _cluster.Answers["metagame.matchRemote.playerExitRoom"] = args =>
        {
            var result = (PlayerExitArgs)args;
            // The rank is noted too, to show that the content of the result survives the disk and
            // not just the player's name.
            _accepted.Add($"{result.PlayerID} {result.RankPosition}");
            return new PlayerExitAnswer { Code = QuenzaCodes.Ok };
        };
        Assert.True(dying.AreForgotten);
        Assert.Equal(["ann 4"], await Send());
        // The list grows over both calls, so a result sent twice would appear as a second "ann 4".
        Assert.Equal(["ann 4"], await Send());
        Assert.False(dying.AreForgotten);
    }

    /// <summary>The metagame server fails at one of the results.</summary>
    [Fact]
    public async Task A_refused_result_holds_up_no_other()
    {
        var dying = new KeptResults(Folder);
        foreach (var player in (string[])["ann", "bob", "cat"])
            dying.Keep(new PlayerExitArgs { MatchID = "m", PlayerID = player });

        foreach (var file in Directory.GetFiles(Folder))
            File.SetLastWriteTimeUtc(file, File.GetLastWriteTimeUtc(file).AddMinutes(-1));

        var refused = 0;
        _cluster.Answers["metagame.matchRemote.playerExitRoom"] = args =>
        {
            // Only the first call fails, whichever player's result it carries, so the test does
            // not depend on the order of the files.
            if (refused++ == 0)
                throw new RequestException(QuenzaCodes.Internal);

            _accepted.Add(((PlayerExitArgs)args).PlayerID);
            return new PlayerExitAnswer { Code = QuenzaCodes.Ok };
        };
        Assert.Equal(2, (await Send()).Count);
        Assert.Equal(2, (await Send()).Count);
        Assert.Single(Directory.GetFiles(Folder));
        Assert.False(dying.AreForgotten);
    }

    /// <summary>After a month, no account counts the result any more, and it would be sent again forever.</summary>
    [Theory]
    [InlineData(29, 1)]
    [InlineData(31, 0)]
    public async Task A_refused_result_is_forgotten_after_a_month(int days, int files)
    {
        new KeptResults(Folder).Keep(new PlayerExitArgs { MatchID = "m", PlayerID = "ann" });
        var file = Assert.Single(Directory.GetFiles(Folder));
        // The age is taken from the file's time of last writing: at 29 days the file must stay, at
        // 31 it must go.
        File.SetLastWriteTimeUtc(file, File.GetLastWriteTimeUtc(file).AddDays(-days));
        _cluster.Answers["metagame.matchRemote.playerExitRoom"] = static _ => throw new RequestException(QuenzaCodes.Conflict);
        // The second round shows that the outcome is stable: a young result outlives repeated
        // refusals, and an expired one does not come back.
        for (var i = 0; i < 2; i++)
        {
            await Send();
            Assert.Equal(files, Directory.GetFiles(Folder).Length);
        }
    }

    private async Task<List<string>> Send()
    {
        // A new object knows nothing of what was kept in memory, so it has to find the results in
        // the folder.
        await new KeptResults(Folder).SendRest(IMatchRemote.Over(_cluster));
        return _accepted;
    }
}
