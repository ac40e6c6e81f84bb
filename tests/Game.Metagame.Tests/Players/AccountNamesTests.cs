using Game.Account.Connection;
using Game.Metagame.Connection;
using Game.Metagame.Players;

namespace Game.Metagame.Tests.Players;

/// <summary>The address of a friend's server changes from time to time, and may later belong to another friend's server.</summary>
public sealed class AccountNamesTests : RuntimeTest
{
    private const string Ann = "A";
    private const string Bob = "B";

    private string File => Path.Combine(Runtime.Options.PersistentFolder, "known-servers");

    private AccountNames Names => new(new KnownServers(File));

    [Fact]
    public void A_server_knows_its_players_at_every_address()
    {
        Meet("10.0.0.5", Ann);
        Assert.Equal("10.0.0.5", Names.Find("10.0.0.5"));
        new Player("10.0.0.5").Save("token", "1");

        Assert.True(Names.IsOpen("10.0.0.9"));
        Meet("10.0.0.9", Ann);
        Assert.Equal(("10.0.0.5", false), (Names.Find("10.0.0.9"), Names.IsOpen("10.0.0.9")));

        // The client warns when another server answers at a known address. The player then removes its line from the file, or the whole file.
        System.IO.File.Delete(File);
        Meet("10.0.0.5", Bob);
        Meet("10.0.0.7", Ann);
        Assert.Equal("10.0.0.5", Names.Find("10.0.0.7"));
    }

    [Fact]
    public void Who_has_an_account_at_each_address_finds_each_of_them_and_elsewhere_the_latest()
    {
        foreach (var host in (string[])["old", "new"])
        {
            Meet(host, Ann);
            new Player(host).Save("token", host);
        }

        Meet("next", Ann);
        Assert.Equal(["new", "old", "new", "new"], new[] { "next", "old", "new", "next" }.Select(Names.Find));
    }

    [Fact]
    public void Two_servers_that_change_their_addresses_keep_their_players()
    {
        foreach (var (host, server) in (ReadOnlySpan<(string, string)>)[("one", Ann), ("two", Bob)])
        {
            Meet(host, server);
            Names.Find(host);
            new Player(host).Save("token", host);
        }

        System.IO.File.Delete(File);
        Meet("one", Bob);
        Meet("two", Ann);
        Assert.Equal(("two", "one"), (Names.Find("one"), Names.Find("two")));
    }

    [Fact]
    public void A_beginner_needs_no_server_to_know_that_he_is_one() => Assert.False(Names.IsOpen("10.0.0.5"));

    private void Meet(string host, string server)
    {
        Directory.CreateDirectory(Runtime.Options.PersistentFolder);
        System.IO.File.AppendAllLines(File, [$"{host}:{ConnectionSockets.Port} {new string(server[0], 64)}"]);
    }
}
