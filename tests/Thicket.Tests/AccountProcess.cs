using System.Diagnostics;
using System.Globalization;
using Backend.Hosting;
using Game.Account;
using Thicket.Serve;

namespace Thicket.Tests;

/// <summary>
/// An account server in its own process, which can be killed and started again. The process runs this test program with only the test
/// of <see cref="AccountProcessTests"/>.
/// </summary>
internal sealed class AccountProcess : IDisposable
{
    private const string FolderVariable = "THICKET_TEST_ACCOUNTS";
    private const string PortVariable = "THICKET_TEST_PORT";
    private const string ChatPortVariable = "THICKET_TEST_CHAT_PORT";

    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("server");
    private Process? _server;

    public int Port { get; } = FreePort.Find();
    public int ChatPort { get; } = FreePort.Find();

    /// <summary>Runs the server until the process is killed, or the process that started it has ended.</summary>
    public static async Task Serve()
    {
        var folder = Environment.GetEnvironmentVariable(FolderVariable)!;
        var config = LocalMetagame.Config;

        // New players can join clans at once.
        (config.ConfigClan.FeatureUnlocked, config.ConfigClan.MinPlayerLeague) = ("", 0);
        await using var server = new AccountServer(new AccountServerOptions(config, Path.Combine(folder, "accounts.db")) { Offers = LocalMetagame.Offers, Plans = [.. LocalMetagame.Plans.Values] });
        using var certificate = new ServerSecrets(folder).LoadCertificate();
        using var listener = new AccountListener(server, certificate, PortOf(PortVariable));
        using var chat = new AccountListener(server, certificate, PortOf(ChatPortVariable), isChat: true);
        await Console.In.ReadToEndAsync(TestContext.Current.CancellationToken);

        static int PortOf(string variable) => int.Parse(Environment.GetEnvironmentVariable(variable)!, CultureInfo.InvariantCulture);
    }

    public void Start()
    {
        var start = new ProcessStartInfo(Environment.ProcessPath!)
        {
            ArgumentList = { "-noColor", "-explicit", "only", "-method", $"{typeof(AccountProcessTests).FullName}.{nameof(AccountProcessTests.Be_the_server)}" },
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
        };
        start.Environment[FolderVariable] = _folder.FullName;
        start.Environment[PortVariable] = $"{Port}";
        start.Environment[ChatPortVariable] = $"{ChatPort}";
        _server = Process.Start(start)!;
        _server.BeginOutputReadLine();
    }

    /// <remarks>Any thread may call this, and several at once.</remarks>
    public void Kill()
    {
        if (Interlocked.Exchange(ref _server, null) is not { } server)
            return;

        server.Kill();
        server.WaitForExit();
        server.Dispose();
    }

    public bool IsRunning => _server != null;

    /// <summary>Changes an account while no server runs.</summary>
    public void Change(string playerId, Action<PlayerAccount> change)
    {
        var server = new AccountServer(new AccountServerOptions(LocalMetagame.Config, Path.Combine(_folder.FullName, "accounts.db")));
        server.Do(transaction =>
        {
            change(transaction.Find(playerId)!.Account);
            return true;
        }).Wait();
        server.DisposeAsync().AsTask().Wait();
    }

    public void Dispose()
    {
        Kill();
        _folder.Delete(recursive: true);
    }
}

/// <summary>The test that <see cref="AccountProcess"/> runs in its process.</summary>
public sealed class AccountProcessTests : HomecomingTest
{
    [Fact(Explicit = true)]
    public Task Be_the_server() => AccountProcess.Serve();
}
