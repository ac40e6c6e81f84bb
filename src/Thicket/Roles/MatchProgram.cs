using Engine;
using Engine.Network;
using Game.Analytics;
using Game.App.Assets;
using Game.Foundation;
using Game.Match.Core;
using Game.Match.Flow;

namespace Thicket.Roles;

/// <summary>What every program has that takes part in matches, whatever its role.</summary>
internal sealed class MatchProgram : IDisposable
{
    private readonly Runtime.Scope _scope;

    public MatchProgram(bool isHeadless, RoleOptions options)
    {
        ContentTypes.Include(typeof(GameCore).Assembly);
        Runtime = new Runtime(new RuntimeOptions { Headless = isHeadless });
        Runtime.Log.Received += static entry => Console.Error.WriteLine(entry.Text);
        _scope = Runtime.Enter();
        Runtime.Get<ServerDefines>().ServerPort = options.Port;
        Runtime.Set<ITransport>(new FallbackTransport { ForcedFailures = options.Fallback });
        var assets = new ContentAssets();
        Matches = new MatchFactory(new SceneObjectFactory(assets), new GameConfig(assets), new SilentAnalytics());
    }

    public Runtime Runtime { get; }

    public MatchFactory Matches { get; }

    public void Dispose()
    {
        _scope.Dispose();
        Runtime.Dispose();
    }
}
