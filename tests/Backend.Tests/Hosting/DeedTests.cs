/*
 * Checks that a numbered request, a Deed, is carried out once however often it is sent. Renaming
 * serves as the example because it costs gems: a request carried out twice shows in the balance,
 * and one merely answered again leaves name and gems alone. The database lies in a temporary
 * folder, so remembered answers can outlive a restart and be shared by two servers.
 */
using Backend.Hosting;
using Game.Account.Players;
using Game.Account.Routes;
using Protos;

namespace Backend.Tests.Hosting;

/// <summary>Clients retry requests whose answers were lost. Each request must be carried out only once.</summary>
public sealed class DeedTests : ServerTest
{
    private const int Price = 10;

    /// <summary>
    /// Created by an initializer, which runs before the base constructor, so File can be read at
    /// any time.
    /// </summary>
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("accounts");

    public DeedTests() => Config.ConfigPlayer = new ConfigPlayer { ChangeNameCosts = { new BuyInfo { Price = Price } } };

    protected override string File => Path.Combine(_folder.FullName, "accounts.db");

    public override async ValueTask DisposeAsync()
    {
        // The server has to let go of the database before its folder is deleted.
        await base.DisposeAsync();
        _folder.Delete(recursive: true);
    }

    [Fact]
    public async Task What_is_asked_again_by_the_same_name_is_answered_again_and_happens_once()
    {
        var ann = await Login();
        await Give(ann, 3 * Price);
        await Rename(ann, "Ann", 7);
        await Rename(ann, "Ann", 7);

        // This also holds if the player has used another device meanwhile, and if the server has restarted.
        ann = await Login(ann.Welcome.Token);
        await Rename(ann, "Anna", 1UL << 50);
        await Stop();
        ann = await Login(ann.Welcome.Token);
        // Repeats the first request after a later one. Of 30 gems two renamings took 20, so the
        // name must still be Anna and 10 gems must be left.
        await Rename(ann, "Ann", 7);
        Assert.Equal(("Anna", Price), await ann.Look(static account => (account.Player.Data.Name, account.Player.Data.Gems)));

        // The answer to another player's request with the same number is not returned.
        var bob = await Login();
        await Give(bob, 0);
        // Bob has no gems, so a refusal proves that his request was judged by itself. Ann's
        // remembered answer would have been a success.
        await Refuses(QuenzaCodes.PreconditionFailed, () => Rename(bob, "Bob", 7));
    }

    [Fact]
    public async Task A_refusal_is_thought_over_when_it_is_asked_again()
    {
        var ann = await Login();
        await Give(ann, 0);
        await Refuses(QuenzaCodes.PreconditionFailed, () => Rename(ann, "Ann", 7));
        await Give(ann, Price);
        // Same number as the refused request. Had the refusal been remembered, the gems given
        // meanwhile would not help.
        await Rename(ann, "Ann", 7);
        Assert.Equal(("Ann", 0), await ann.Look(static account => (account.Player.Data.Name, account.Player.Data.Gems)));
    }

    [Fact]
    public async Task Little_is_remembered_of_a_player()
    {
        const int Renamings = 300;
        var ann = await Login();
        await Give(ann, 2 * Renamings * Price);
        // Each request confirms the answer before it, so the server can forget that one and keeps
        // just the latest.
        for (var i = 1; i <= Renamings; i++)
            await Rename(ann, $"Ann {i}", (ulong)i, heard: (ulong)i - 1);

        Assert.Equal(1, await Count());

        // From now on the client does not confirm the answers that it has received.
        for (var i = 1; i <= Renamings; i++)
            await Rename(ann, $"Anna {i}", Renamings + (ulong)i);

        Assert.InRange(await Count(), 2, 256);

        // A client may send many requests after a payment, such as one for each new sticker. The payment's answer must still be stored.
        await Rename(ann, "Ann", 2 * Renamings - 50);
        Assert.Equal($"Anna {Renamings}", await ann.Look(static account => account.Player.Data.Name));

        Task<int> Count() => ann.Look(static account => account.Get<KnownAnswers>().Data.Answers.Count);
    }

    [Fact]
    public async Task What_could_not_be_stored_is_not_remembered()
    {
        // The failed write below is reported as a fault, which is intended here.
        ExpectsFaults = true;
        var ann = await Login();
        await Give(ann, 2 * Price);
        await Rename(ann, "Ann", 7);
        // Makes the database refuse new sections, so the renaming fails while it is being stored,
        // after the work itself.
        await Run("CREATE TRIGGER refusal BEFORE INSERT ON sections BEGIN SELECT RAISE(ABORT, 'no'); END");
        await Refuses(QuenzaCodes.Internal, () => Rename(ann, "Anna", 8));
        Faults.Clear();
        await Run("DROP TRIGGER refusal");
        // Succeeds with the last 10 gems. If the failed attempt had left its price or its answer
        // in memory, the gems would not suffice or the name would stay Ann.
        await Rename(ann, "Anna", 8);
        Assert.Equal(("Anna", 0), await ann.Look(static account => (account.Player.Data.Name, account.Player.Data.Gems)));

        Task<bool> Run(string script) => Server.Do(transaction =>
        {
            transaction.Database.Run(script);
            return true;
        });
    }

    [Fact]
    public async Task What_another_server_with_the_same_file_remembers_is_not_forgotten()
    {
        const ulong Elsewhere = 1UL << 50;
        var ann = await Login();
        await Give(ann, 3 * Price);
        await Rename(ann, "Ann", 7);
        await using var other = new AccountServer(new AccountServerOptions(Config, File) { Clock = new TestClock(), IsForTests = true });
        await using var again = await TestPlayer.Connect(other);
        await again.Login(ann.Welcome.Token);
        await Rename(again, "Anna", Elsewhere);
        // Back on the first server, which must build on what the other has stored: 10 gems are
        // left for this renaming. Confirming number 7 must not discard the answer to the much
        // higher number from elsewhere.
        await Rename(ann, "Ann", 8, heard: 7);
        await again.Login(ann.Welcome.Token);
        // With no gems left, this succeeds only if the other server's answer is still known.
        await Rename(again, "Anna", Elsewhere);
        Assert.Equal(("Ann", 0), await ann.Look(static account => (account.Player.Data.Name, account.Player.Data.Gems)));
    }

    /// <summary>The client would take the refusal for the result of an earlier request.</summary>
    [Fact]
    public async Task Who_has_to_leave_for_another_program_of_his_hears_no_refusal()
    {
        var ann = await Login();
        await Server.Do(transaction =>
        {
            transaction.World.Sessions.Find(ann.Id)!.Retire();
            return true;
        });
        // Unknown is not one of the reasons by which the server turns down a renaming; with no
        // gems given, PreconditionFailed would be the answer to expect.
        await Refuses(QuenzaCodes.Unknown, () => Rename(ann, "Ann", 7));
        Assert.True(await ann.Ended);
    }

    /// <summary>
    /// Sets the balance instead of adding to it, so 0 makes a player poor.
    /// </summary>
    private static Task Give(TestPlayer player, int gems) => player.Change(account =>
    {
        account.Player.Data.Gems = gems;
        account.Player.Touch();
    });

    /// <summary>
    /// Sends the renaming under the number deed. The value heard confirms the answers up to that
    /// number; 0 confirms none.
    /// </summary>
    private static Task Rename(TestPlayer player, string name, ulong deed, ulong heard = 0) => IPlayers.Over(player.As(new Deed(deed, heard, IsInDoubt: false))).ChangeName(new DefaultArgs { Parameter = name });
}
