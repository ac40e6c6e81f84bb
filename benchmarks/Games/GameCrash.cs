using System.Diagnostics;
using System.Globalization;
using System.Security.Cryptography.X509Certificates;
using Backend.Hosting;
using Backend.Web;
using Benchmarks.Account;
using Engine.Ui;
using Game.Account.Configuration;
using Game.Account.Connection;
using Game.Metagame.Connection;
using Game.Screens.Navigation;
using Game.Screens.Widgets;
using Thicket.Tests;

namespace Benchmarks.Games;

/// <summary>
/// Repeatedly kills a player's program during an <see cref="ICrashGame"/>, and then the server, and checks that nothing is lost or received
/// twice. Both are separate processes.
/// </summary>
internal static class GameCrash
{
    /// <summary>The first words of the lines that a player's program writes.</summary>
    private const string KillServer = "kill", Says = "says", Counts = "counts", Fails = "fails";

    /// <summary>
    /// The longest time before a kill, in frames. Half of all kills happen within the first thirty, when client and server exchange
    /// messages.
    /// </summary>
    private const double LongestLife = 900;

    private static readonly TimeSpan LongestSilence = TimeSpan.FromMinutes(3);

    /// <summary>Actions whose result the player did not see: those that took effect, and those that did not.</summary>
    private static int _happened, _undone;

    /// <param name="options">The settings of the account server.</param>
    public static async Task Run(string name, int deaths, AccountServerOptions options)
    {
        var game = Find(name);
        var folder = Directory.CreateTempSubdirectory("games");
        var (home, port) = (folder.CreateSubdirectory("server"), FreePort.Find());
        game.Prepare(home);
        Process? server = null;
        try
        {
            await Serve();
            var id = (await Play("meet"))[0];
            await Kill();
            await using (var accounts = new AccountServer(Describe(home.FullName, options)))
            {
                await accounts.Do(transaction =>
                {
                    game.Furnish(transaction.Find(id)!.Account);
                    return true;
                });
            }

            await Serve();
            for (var death = 0; death < deaths; death++)
                await Play("die");

            await Play("look");
            var own = (_happened, _undone);
            await Play($"{deaths}");
            Console.WriteLine($"{name}: the player's program died {deaths} times; {own._happened} deeds had happened, {own._undone} had not. The server died {deaths} times, with {_happened - own._happened} and {_undone - own._undone}. Nothing is lost, nothing there twice.");
        }
        finally
        {
            await Kill();
        }

        folder.Delete(recursive: true);

        async Task Serve()
        {
            server = AccountCrash.Start("games", "serve", home.FullName, $"{port}");
            await server.StandardOutput.ReadLineAsync();
        }

        async Task Kill()
        {
            server!.Kill();
            await server.WaitForExitAsync();
            server.Dispose();
        }

        // Completes when the player's program has ended, with the lines that it wrote.
        async Task<string[]> Play(string manner)
        {
            using var player = AccountCrash.Start("games", "play", name, folder.FullName, $"{port}", manner);
            string[] said = [];
            while (await player.StandardOutput.ReadLineAsync().WaitAsync(LongestSilence) is { } line)
            {
                switch (line.Split(' ', 2))
                {
                    case [KillServer]:
                        await Kill();
                        await Serve();
                        break;
                    case [Says, var words]:
                        said = words.Split(' ');
                        break;
                    case [Counts, var words]:
                        (_happened, _undone) = (_happened + int.Parse(words.Split(' ')[0], CultureInfo.InvariantCulture), _undone + int.Parse(words.Split(' ')[1], CultureInfo.InvariantCulture));
                        break;
                    case [Fails, var words]:
                        throw new InvalidOperationException(words);
                }
            }

            await player.WaitForExitAsync();
            return said;
        }
    }

    /// <summary>Runs the account server until the process is killed.</summary>
    public static async Task Serve(string folder, int port, AccountServerOptions options)
    {
        await using var server = new AccountServer(Describe(folder, options));
        using var listener = new AccountListener(server, new ServerSecrets(folder).LoadCertificate(), port);
        Console.WriteLine(listener.Port);
        await Task.Delay(Timeout.Infinite);
    }

    /// <summary>Runs the player's program until it is killed.</summary>
    /// <param name="manner">
    /// "meet" creates the account, "look" only checks it, "die" plays until the program is killed, and a number plays until the server was
    /// killed that often.
    /// </param>
    public static void Live(string name, string folder, int port, string manner)
    {
        try
        {
            Live(Find(name), folder, port, manner);
            Environment.Exit(0);
        }
        catch (Exception failure)
        {
            Console.WriteLine($"{Fails} {failure.ToString().ReplaceLineEndings(" ")}");
            Environment.Exit(1);
        }
    }

    private static void Live(ICrashGame game, string folder, int port, string manner)
    {
        var player = new PlayerProgram(Directory.CreateDirectory(Path.Combine(folder, "player")), () => Connect(port));
        if (manner == "meet")
        {
            Console.WriteLine($"{Says} {player.Account.Player.Data.Id}");
            return;
        }

        var notes = new Notes(Path.Combine(folder, "notes"), game);
        notes.Check(game.Count(player));
        Tell();
        if (manner == "die")
        {
            notes.Tried += () => Meet(player, static () => Process.GetCurrentProcess().Kill());
            while (true)
                game.Play(player, notes);
        }

        var (deaths, left) = (0, manner == "look" ? 0 : int.Parse(manner, CultureInfo.InvariantCulture));
        notes.Tried += () => Meet(player, () =>
        {
            deaths++;
            Console.WriteLine(KillServer);
        });
        while (deaths < left)
        {
            game.Play(player, notes);
            player.Restart();
            notes.Check(game.Count(player));
            Tell();
        }

        void Tell()
        {
            Console.WriteLine($"{Counts} {notes.Happened} {notes.Undone}");
            notes.Forget();
        }
    }

    /// <summary>Runs an action after a random number of frames.</summary>
    private static void Meet(PlayerProgram player, Action fate)
    {
        using var _ = player.Runtime.Enter();
        Come((int)Math.Pow(LongestLife, Random.Shared.NextDouble()) - 1, fate).Forget();

        static async Task Come(int frames, Action fate)
        {
            for (; frames > 0; frames--)
                await GameTask.NextFrame();

            fate();
        }
    }

    private static void Connect(int port)
    {
        var (runtime, trust) = (Runtime.Current, new Trust());
        runtime.Set(new EnvironmentData { MetagameUrl = "localhost", WebUrl = $"https://localhost:{port}" });
        runtime.Set<IServerTrust>(trust);
        runtime.Set<IMetagameDialer>(new Road(port, trust));
        runtime.Set<IMetagameConfigClient>(new MetagameConfigClient($"https://localhost:{port}/config/"));
        KeepTrying().Forget();
    }

    /// <summary>Presses "retry" in error messages, as players do while the server is away.</summary>
    private static async Task KeepTrying()
    {
        while (true)
        {
            await GameTask.Delay(0.5, Clock.Unscaled);
            if (Runtime.Current.Get<SceneWireframe>().CurrentLoadingViewController?.GetTopMostViewController() is GenericPopupViewController { ViewSceneObject: { } popup } && popup.Exists()
                && Array.Find(popup.GetComponentsInChildren<Button>(), static button => button.IsInteractable) is var answer && answer.Exists())
                answer.Click();
        }
    }

    private static AccountServerOptions Describe(string folder, AccountServerOptions options) => options with
    {
        File = Path.Combine(folder, "accounts.db"),
        Files = new EditedFiles(Path.Combine(folder, "web"), static _ => null),
        Plans = [.. options.Plans.Select(plan => Path.Combine(folder, $"{plan.Descriptor.Name}.json") is var own && File.Exists(own) ? plan.Descriptor.Parser.ParseJson(File.ReadAllText(own)) : plan)],
        Report = static (place, fault) => Console.Error.WriteLine($"{place}: {fault}"),
    };

    private static ICrashGame Find(string name) =>
        typeof(GameCrash).Assembly.GetTypes().Where(static type => type.IsClass && type.IsAssignableTo(typeof(ICrashGame))).Select(static type => (ICrashGame)Activator.CreateInstance(type)!).Single(game => game.Name == name);

    private sealed class Road(int port, IServerTrust trust) : IMetagameDialer
    {
        private readonly TlsDialer _dialer = new(trust);

        public Task<Stream> Dial(string host, int wanted, CancellationToken cancellation) =>
            wanted == ConnectionSockets.Port ? _dialer.Dial(host, port, cancellation) : Task.FromException<Stream>(new IOException("There is no chat."));
    }

    /// <summary>Accepts the certificate of the test's own server.</summary>
    private sealed class Trust : IServerTrust
    {
        public bool Knows(string host, int port) => true;

        public void Check(string host, int port, X509Certificate2 shown)
        {
        }
    }
}
