using System.Runtime.CompilerServices;
using Backend.Hosting;
using Backend.Storage;
using Game.Account;
using Game.Match.Hosting;
using Thicket.Content;
using Thicket.Serve;

namespace Thicket.Tests;

/// <summary>A server of accounts, and on its disk what players' programs leave there.</summary>
[Trait("Starts", "servers")]
public abstract class AccountsTest : IDisposable
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("accounts");
    private readonly Runtime _runtime;
    private readonly Runtime.Scope _scope;

    private readonly OtherDay _clock = new();

    /// <param name="allowsCheats">The server answers testers.</param>
    protected AccountsTest(bool allowsCheats = false)
    {
        GameContent.IncludeTypes();
        _runtime = new Runtime(new RuntimeOptions { PersistentFolder = Folder, RealClock = _clock });
        _scope = _runtime.Enter();
        _runtime.Get<ServerDefines>().CheatsEnabled = allowsCheats;

        // Popups come for newcomers, and would cover home.
        Publish("journeys.json", """{"journeys": []}""");
        Publish("rules.json", """{"triggers": []}""");
        Accounts = new AccountHost(RoleOptions.Read(["--port", $"{FreePort.Find()}"], hasHost: false)!);
    }

    protected string Folder => _folder.FullName;

    private protected AccountHost Accounts { get; }

    public void Dispose()
    {
        Accounts.Dispose();
        _scope.Dispose();
        _runtime.Dispose();
        _folder.Delete(recursive: true);
        GC.SuppressFinalize(this);
    }

    /// <summary>Begins on another day than an ordinary one, before anybody is there.</summary>
    protected void BeginOn(DateTime day) => _clock.Start = day;

    /// <summary>Puts a file among those that one edits while the server runs.</summary>
    protected void Publish(string name, string text)
    {
        var path = Path.Combine(Folder, "web", name);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
    }

    /// <summary>Lets the server look at what one edits, as it does again and again.</summary>
    private protected void CheckFiles() => ServerOf(Accounts).Result.CheckFiles().Wait();

    /// <summary>Changes a player's account on the server, which he hears with his next login.</summary>
    private protected void Change(PlayerProgram player, Action<PlayerAccount> change)
    {
        ChangeUnheard(player, change);
        player.Restart();
    }

    /// <summary>Lets home call for a player as often as there is a reason, from his next login on.</summary>
    private protected void CallAlways(PlayerProgram player) => ChangeUnheard(player, static account =>
    {
        account.AbTests.Data.Groups["home_calls"] = """{"FirstMatches": 0, "MatchesBetween": 0}""";
        account.AbTests.Touch();
    });

    /// <summary>Changes a player's account on the server, of which his program knows nothing.</summary>
    private protected void ChangeUnheard(PlayerProgram player, Action<PlayerAccount> change)
    {
        var id = player.Account.Player.Data.Id;
        Do(transaction =>
        {
            change(transaction.Find(id)!.Account);
            return true;
        });
    }

    /// <summary>Does something on the server as a request does.</summary>
    private protected T Do<T>(Func<Transaction, T> work) => ServerOf(Accounts).Result.Do(work).Result;

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "_server")]
    private static extern ref Task<AccountServer> ServerOf(AccountHost host);

    /// <summary>A day on which nothing special is on, unless a test wants another one. Time passes as it does today.</summary>
    private sealed class OtherDay : IRealClock
    {
        private readonly SystemClock _today = new();
        private readonly DateTime _start = DateTime.UtcNow;

        public DateTime Start { get; set; } = new(2030, 5, 1, 12, 0, 0, DateTimeKind.Utc);

        public double Seconds => _today.Seconds;
        public DateTime UtcNow => Start + (_today.UtcNow - _start);
        public TimeZoneInfo Zone => TimeZoneInfo.Utc;
    }
}
