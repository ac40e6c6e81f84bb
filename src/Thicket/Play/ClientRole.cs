using Engine.Desktop;
using Game.Account.Configuration;
using Game.Match.Flow;
using Game.Match.Hosting;
using Game.Platform.Links;
using Game.Platform.Publisher;
using Game.Screens.Matches;
using Game.Screens.Startup;
using Thicket.Serve;

namespace Thicket.Play;

/// <summary>The game for players: it starts with the menus, from where players enter matches.</summary>
internal sealed class ClientRole : IDisposable
{
    /// <summary>The account server may be inside this program, and then takes no longer than its disk.</summary>
    private static readonly TimeSpan LongestFarewell = TimeSpan.FromSeconds(5);

    private readonly MatchProgram _program;
    private AccountHost? _accounts;
    private bool _hasFailed;

    /// <param name="knowsGame">Whether to skip the introduction for new players.</param>
    /// <param name="setup">Further settings of the runtime, for measurements.</param>
    public ClientRole(RoleOptions options, bool knowsGame = false, RuntimeOptions? setup = null)
    {
        SpareMemory.HurryStart();
        _program = new MatchProgram(isHeadless: false, options, setup);
        _program.Runtime.Get<AssetDatabase>().OpenMainAhead();
        Window = OpenWindow();
        if (knowsGame)
            _program.Runtime.Set<IOnboarding>(new NoOnboarding());

        // Testers choose the sales channel in their console.
        if (!_program.Runtime.Get<ServerDefines>().CheatsEnabled)
            _program.Runtime.Set<ICorvixWrapper>(new CommunityEdition());

        _program.Runtime.Get<DeepLinkingUtils>().Activate(options.Link);
        App = AppDelegate.Begin(() => FindAccounts(options));
    }

    public DesktopHost Window { get; }

    public AppDelegate App { get; }

    public static int Run(RoleOptions options)
    {
        var folder = new RuntimeOptions().PersistentFolder;
        var call = options is { Link.Length: 0, Host.Length: 0 } ? LinkInbox.Again : options.Link;
        using var only = options.Host.Length == 0 ? new OnlyGame(folder) : null;
        if (only == null ? IsTakenOver() : !only.Enter(IsTakenOver))
        {
            Console.WriteLine("The game is already open.");
            return 0;
        }

        using var client = new ClientRole(options);
        using var inbox = new LinkInbox(folder, options, client.Follow);
        if (!client._program.Runtime.Get<ServerDefines>().CheatsEnabled)
            Task.Run(LinkHandler.Register).Forget();

        client.Window.Run();
        return client._hasFailed ? 1 : 0;

        bool IsTakenOver() => call.Length > 0 && LinkInbox.Deliver(folder, call).GetAwaiter().GetResult();
    }

    public void Dispose()
    {
        MatchFactory.StopLocalMatch().Wait(LongestFarewell);
        Window.Dispose();
        _accounts?.Dispose();
        _program.Dispose();
    }

    private DesktopHost OpenWindow()
    {
        try
        {
            return new DesktopHost(_program.Runtime, new WindowOptions { Background = MatchProgram.Sky, Memory = _program.Runtime.Get<PreferenceStore>() });
        }
        catch (PlatformNotSupportedException exception)
        {
            // Players who start the game by its icon see no console.
            _program.ReadTexts();
            DesktopWindow.ShowMessage(new WindowOptions().Title, $"{Localize("graphics_missing")}\n\n{exception.Message}");
            throw;
        }
    }

    private void FindAccounts(RoleOptions options)
    {
        try
        {
            _accounts = options.Host.Length == 0 ? new AccountHost(options) : null;
        }
        catch (EditedJsonException mistake)
        {
            // Ends the program, because the loading screen would never close.
            _hasFailed = true;
            Log.Error(mistake.Message);
            DesktopWindow.ShowMessage(new WindowOptions().Title, mistake.Message);
            _program.Runtime.Quit();
            throw new OperationCanceledException(mistake.Message, mistake);
        }

        _program.Runtime.Set<IMatchHost>(new MatchHost(_program, _accounts?.CreateCluster()));
        if (_accounts != null)
            AccountServices.Use(_accounts);
        else
            AccountServices.Use(options.Host, isInvited: options.Link.Length > 0);
    }

    private Task<bool> Follow(string link, CancellationToken patience)
    {
        var answer = new TaskCompletionSource<bool>(TaskCreationOptions.RunContinuationsAsynchronously);
        _program.Runtime.Post(() =>
        {
            // If this game is about to end, the next one takes the link.
            var isOfUse = !_program.Runtime.IsQuitting && !patience.IsCancellationRequested;
            if (isOfUse && link != LinkInbox.Again)
                _program.Runtime.Get<DeepLinkingUtils>().Activate(link);

            if (isOfUse)
                Window.Window.Raise();

            answer.SetResult(isOfUse);
        });
        return answer.Task.WaitAsync(patience);
    }
}
