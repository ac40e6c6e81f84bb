/*
 * Checks what happens to accounts when the SQLite file behind the server is old, too new, damaged,
 * full or shared. A typical test logs in, stops the server, alters the file or the options, and
 * lets the next use of Server open the file again. The fields _steps and _beginsAnew reach the
 * server through Configure, so they must be set before that next use. Faults collects what the
 * server reports. The file lies in a temporary folder that is deleted after the server has been
 * disposed of.
 */
using Backend.Hosting;
using Backend.Matches;
using Backend.Storage;
using Game.Account;
using Game.Account.Matches;
using Game.Account.Players;
using Game.Account.Routes;
using Protos;

namespace Backend.Tests.Storage;

public sealed class AccountFileTests : ServerTest
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("accounts");
    /// <summary>
    /// Changes to be made to accounts stored by earlier versions; Configure passes them on when the
    /// server starts.
    /// </summary>
    private Action<PlayerAccount>[] _steps = [];
    /// <summary>
    /// Whether the server may put a damaged file aside and begin with an empty one. If false, it
    /// refuses to start.
    /// </summary>
    private bool _beginsAnew = true;

    /// <summary>
    /// This property hides System.IO.File in this class, which is why the tests write out the full
    /// name of the latter.
    /// </summary>
    protected override string File => Path.Combine(_folder.FullName, "accounts.db");

    public override async ValueTask DisposeAsync()
    {
        // The server goes first, as it still has the database in this folder open.
        await base.DisposeAsync();
        _folder.Delete(recursive: true);
    }

    [Fact]
    public async Task Accounts_of_earlier_versions_are_brought_up_to_date_once()
    {
        var ann = await Login();
        var gold = ann.Welcome.DataPlayer.Gold;
        await Rename(ann, "Ann");
        await Stop();
        // The two steps add 5 + 20 = 25 gold to the account, which was stored before they existed.
        // The second restart finds them done and adds nothing.
        _steps = [static account => Earn(account, 5), static account => Earn(account, 20)];
        Assert.Equal(("Ann", gold + 25), NameAndGold(await Login(ann.Welcome.Token)));
        await Stop();
        Assert.Equal(("Ann", gold + 25), NameAndGold(await Login(ann.Welcome.Token)));
        // A new account begins up to date, so the steps do not pay it the 25 gold.
        Assert.Equal(gold, (await Login()).Welcome.DataPlayer.Gold);
    }

    [Fact]
    public async Task A_file_of_a_newer_program_is_left_alone()
    {
        // Pretends that a newer program has changed the file, by recording a step that this one
        // does not know.
        await Server.Do(static transaction => transaction.Database.Change("INSERT INTO steps VALUES ('Zoos/Zoos.01.sql')"));
        await Stop();
        Assert.Contains("Zoos", Assert.Throws<DatabaseException>(() => Server).Message, StringComparison.Ordinal);
        // The file still has its name and nothing lies beside it: it has not been put aside as a
        // damaged one would be.
        Assert.Equal(["accounts.db"], _folder.GetFiles().Select(static file => file.Name));
    }

    /// <summary>
    /// Place 0 destroys the header with which each SQLite file begins. Place 4096 leaves the header
    /// whole and hits what comes after it.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(4096)]
    public async Task A_damaged_file_is_kept_aside(int place)
    {
        ExpectsFaults = true;
        var ann = await Login();
        await Rename(ann, "Ann");
        await Stop();
        Damage(place, length: 3000);
        var damaged = System.IO.File.ReadAllBytes(File);
        // The old token leads to another account, as the server has begun with an empty file.
        Assert.NotEqual(ann.Id, (await Login(ann.Welcome.Token)).Id);
        Assert.Contains("is damaged", Assert.Single(Faults), StringComparison.Ordinal);
        Faults.Clear();
        // The file put aside must equal the damaged one byte for byte, so that something may still
        // be rescued from it.
        Assert.Equal(damaged, System.IO.File.ReadAllBytes(Assert.Single(_folder.GetFiles("*.damaged-*")).FullName));
    }

    /// <summary>With an empty file, returning players would get new accounts and lose their old ones for good.</summary>
    [Fact]
    public async Task A_server_for_many_stops_at_a_damaged_file_and_leaves_it_where_it_is()
    {
        await Login();
        await Stop();
        _beginsAnew = false;
        Damage(place: 4096, length: 3000);
        var damaged = System.IO.File.ReadAllBytes(File);
        Assert.Contains("Go back to a backup", Assert.Throws<DatabaseException>(() => Server).Message, StringComparison.Ordinal);
        // The pattern also matches files put aside, so Single proves that there is none and that
        // the damaged file kept its place.
        Assert.Equal(damaged, System.IO.File.ReadAllBytes(Assert.Single(_folder.GetFiles("accounts.db*")).FullName));
    }

    /// <summary>Checking a large file takes minutes.</summary>
    [Fact]
    public async Task A_large_file_is_checked_while_those_play_whose_accounts_are_sound()
    {
        const int Size = 80 << 20;
        var ann = await Login();
        await Rename(ann, "Ann");
        await Server.Do(static transaction =>
        {
            transaction.Database.Change("CREATE TABLE filling (content BLOB)");
            // One value of 80 MiB makes the file large and keeps its middle far away from the
            // accounts.
            return transaction.Database.Change("INSERT INTO filling VALUES (zeroblob(?1))", (long)Size);
        });
        await Stop();
        // The value consists of zeros anyway, so what is lost are the links between the pages that
        // hold it. 8 KiB are two pages of SQLite's default size, enough to hit such a link.
        Damage(place: Size / 2, length: 8 << 10);

        // Ann can play although the file is damaged. The check reports the damage later, so the
        // loop below waits for it, up to 600 × 100 ms = 60 seconds.
        Assert.Equal("Ann", NameAndGold(await Login(ann.Welcome.Token)).Item1);
        for (var i = 0; i < 600 && Faults.Count == 0; i++)
            await Task.Delay(100);

        Assert.Contains("Go back to a backup", Assert.Single(Faults), StringComparison.Ordinal);
        Faults.Clear();
    }

    [Fact]
    public async Task A_full_disk_refuses_changes_and_loses_none()
    {
        ExpectsFaults = true;
        var (ann, bob) = (await Login(), await Login());
        await Rename(ann, "Ann");
        // SQLite does not set this limit below the present size of the file. A limit of 1
        // therefore means that the file cannot grow from now on.
        await Server.Do(static transaction => transaction.Database.Read("PRAGMA max_page_count = 1", static row => row.GetInt64(0)));
        // Several changes at once, so that the failure of one must not leave the others without an
        // answer.
        var refusals = await Task.WhenAll(Enumerable.Range(0, 5).Select(_ => Assert.ThrowsAsync<RequestException>(() => Fill(bob))));
        Assert.All(refusals, static refusal => Assert.Equal(QuenzaCodes.Internal, refusal.Code));
        // Reading still works while nothing can be stored, and the name stored before is intact.
        Assert.Equal("Ann", (await IPlayers.Over(bob).GetMetagamePlayerProfile(new DefaultArgs { Parameter = ann.Id })).MetagamePlayerProfile.Player.Name);
        Assert.All(Faults, static fault => Assert.Contains("could not be stored", fault, StringComparison.Ordinal));
        Faults.Clear();

        await Server.Do(static transaction => transaction.Database.Read("PRAGMA max_page_count = 1000000", static row => row.GetInt64(0)));
        // With the limit lifted, the same change succeeds on the same server, without a restart.
        await Fill(bob);
        Assert.Equal(5000, await bob.Look(static account => account.Player.Data.Name.Length));
    }

    /// <summary>Players were sent to the dead match server ever after.</summary>
    [Fact]
    public async Task Who_goes_while_nothing_can_be_stored_is_gone_afterwards()
    {
        ExpectsFaults = true;
        var (ann, room) = (await Login(), await ConnectRoom(RoomKey));
        await IRoomRemote.Over(room).OfferRoom(new DataRoom { Match = new DataMatchInfo { MatchId = "first" } });
        Assert.True(await IsThere());
        var database = await Server.Do(static transaction => transaction.Database);
        // From here on SQLite refuses to write, so the server cannot store that the player and the
        // room have left.
        database.Run("PRAGMA query_only = 1");
        await ann.DisposeAsync();
        await room.DisposeAsync();
        // Writing is allowed again only after at least one attempt has failed; otherwise the test
        // would prove nothing.
        await Patience.Until(() => Faults.Count > 0);
        await Task.Delay(100);
        database.Run("PRAGMA query_only = 0");
        // No one calls in again, so the server itself has to repeat what failed.
        await Patience.Until(async () => !await IsThere());
        Assert.All(Faults, static fault => Assert.Contains("could not be stored", fault, StringComparison.Ordinal));
        Faults.Clear();

        // True while either the player's session or the room's match is left, so both must be gone
        // for the test to pass.
        Task<bool> IsThere() => Server.Do(transaction => transaction.World.Sessions.Find(ann.Id) != null || transaction.Shared<Matchmaking>().Find("first") != null);
    }

    /// <summary>A player may play offline while a server for others runs on the same machine.</summary>
    [Fact]
    public async Task Two_programs_that_begin_at_once_share_a_new_file_and_lose_nothing_of_each_other()
    {
        const int Times = 200;
        // Both servers are created at the same time on a file that does not exist yet, so each may
        // find the other setting it up.
        var servers = await Task.WhenAll(Enumerable.Range(0, 2).Select(_ => Task.Run(() => new AccountServer(new AccountServerOptions(Config, File) { Report = (place, fault) => Faults.Add($"{place}: {fault}") }))));
        var ann = await TestPlayer.Connect(servers[0]);
        await ann.Login();
        var gold = await ann.Look(static account => account.Player.Data.Gold);
        await Task.WhenAll(servers.Select(server => Task.Run(async () =>
        {
            for (var i = 0; i < Times; i++)
            {
                await server.Do(transaction =>
                {
                    // The account is looked up anew in each transaction, as the other server may
                    // have changed it since the last one.
                    Earn(transaction.Find(ann.Id)!.Account, 1);
                    return true;
                });
            }
        })));
        // Ann is connected to the first server only, but must see the gold from both: 2 × 200 =
        // 400. A server that kept to its own copy of the account would lose some.
        Assert.Equal(gold + (2 * Times), await ann.Look(static account => account.Player.Data.Gold));
        await ann.DisposeAsync();
        foreach (var server in servers)
            await server.DisposeAsync();
    }

    /// <summary>
    /// Runs when a server is set up, so changes to the two fields have no effect on one that is
    /// running already.
    /// </summary>
    private protected override AccountServerOptions Configure(AccountServerOptions options) => options with { AccountSteps = _steps, BeginsAnew = _beginsAnew };

    /// <summary>Overwrites a part of the file with zeros.</summary>
    private void Damage(int place, int length)
    {
        // OpenWrite does not shorten the file. The rest keeps its content, and its size stays as
        // it was if the range lies within it.
        using var file = System.IO.File.OpenWrite(File);
        file.Position = place;
        file.Write(new byte[length]);
    }

    private static (string Name, uint Gold) NameAndGold(TestPlayer player) => (player.Welcome.DataPlayer.Name, player.Welcome.DataPlayer.Gold);

    private static Task Rename(TestPlayer player, string name) => IPlayers.Over(player).ChangeName(new DefaultArgs { Parameter = name });

    /// <summary>
    /// The name of 5000 letters makes the account too large for the room that is left in a file
    /// which cannot grow.
    /// </summary>
    private static Task Fill(TestPlayer player) => player.Change(static account =>
    {
        account.Player.Data.Name = new string('x', 5000);
        account.Player.Touch();
    });

    private static void Earn(PlayerAccount account, uint gold)
    {
        account.Player.Data.Gold += gold;
        account.Player.Touch();
    }
}
