using System.Runtime.CompilerServices;
using Backend.Hosting;
using Backend.Storage;
using Game.Account;
using Game.Match.Hosting;
using Thicket.Content;
using Thicket.Serve;

namespace Thicket.Tests;

/// <summary>Gives a test an account server with a folder of its own, to which players' clients connect.</summary>
[Trait("Starts", "servers")]
public abstract class AccountsTest : IDisposable
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("accounts");
    private readonly Runtime _runtime;
    private readonly Runtime.Scope _scope;

    private readonly OtherDay _clock = new();

    /// <param name="allowsCheats">Whether the server accepts the commands of testers.</param>
    protected AccountsTest(bool allowsCheats = false)
    {
        GameContent.IncludeTypes();
        _runtime = new Runtime(new RuntimeOptions { PersistentFolder = Folder, RealClock = _clock });
        _scope = _runtime.Enter();
        _runtime.Get<ServerDefines>().CheatsEnabled = allowsCheats;

        // New players would get popups, which cover the home screen.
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

    /// <summary>Sets the server's date. A test must call this before any player exists.</summary>
    protected void BeginOn(DateTime day) => _clock.Start = day;

    /// <summary>Writes a file that operators can edit while the server runs.</summary>
    protected void Publish(string name, string text)
    {
        var path = Path.Combine(Folder, "web", name);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
    }

    /// <summary>Lets the server read the edited files at once, as it does regularly.</summary>
    private protected void CheckFiles() => ServerOf(Accounts).Result.CheckFiles().Wait();

    /// <summary>Changes a player's account on the server, and restarts the client, so that it loads the change.</summary>
    private protected void Change(PlayerProgram player, Action<PlayerAccount> change)
    {
        ChangeUnheard(player, change);
        player.Restart();
    }

    /// <summary>Removes the limits on popups at home for a player, from the next login on.</summary>
    private protected void CallAlways(PlayerProgram player) => ChangeUnheard(player, static account =>
    {
        account.AbTests.Data.Groups["home_calls"] = """{"FirstMatches": 0, "MatchesBetween": 0}""";
        account.AbTests.Touch();
    });

    /// <summary>Changes a player's account on the server without the client's knowledge.</summary>
    private protected void ChangeUnheard(PlayerProgram player, Action<PlayerAccount> change)
    {
        var id = player.Account.Player.Data.Id;
        Do(transaction =>
        {
            change(transaction.Find(id)!.Account);
            return true;
        });
    }

    /// <summary>Runs a transaction on the server, as requests do.</summary>
    private protected T Do<T>(Func<Transaction, T> work) => ServerOf(Accounts).Result.Do(work).Result;

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "_server")]
    private static extern ref Task<AccountServer> ServerOf(AccountHost host);
}

/// <summary>A clock that starts on a day without special events, unless a test sets another one, and runs in real time.</summary>
internal sealed class OtherDay : IRealClock
{
    private readonly SystemClock _today = new();
    private readonly DateTime _start = DateTime.UtcNow;

    public DateTime Start { get; set; } = new(2030, 5, 1, 12, 0, 0, DateTimeKind.Utc);

    public double Seconds => _today.Seconds;
    public DateTime UtcNow => Start + (_today.UtcNow - _start);
    public TimeZoneInfo Zone => TimeZoneInfo.Utc;
}
