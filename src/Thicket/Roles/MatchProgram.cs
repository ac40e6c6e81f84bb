using Engine;
using Game.Analytics;
using Game.App;
using Game.App.Assets;
using Game.Debug;
using Game.Foundation;
using Game.Match.Characters;
using Game.Match.Core;
using Game.Match.Flow;
using Game.Match.Network;

namespace Thicket.Roles;

/// <summary>What every program has that takes part in matches, whatever its role.</summary>
internal sealed class MatchProgram : IDisposable
{
    private readonly Runtime.Scope _scope;

    public MatchProgram(bool isHeadless, RoleOptions options)
    {
        GameContent.IncludeTypes();
        Runtime = new Runtime(new RuntimeOptions { Headless = isHeadless });
        ErrorOutput.Follow(Runtime);
        _scope = Runtime.Enter();
        Runtime.Get<ServerDefines>().ServerPort = options.Port;
        var cheats = Runtime.Get<DebugOptionsCheats>();
        cheats.ForceFallback = options.Fallback > 0;
        cheats.FallbackLevel = options.Fallback;
        Runtime.Set(MatchTransport.Create());
        if (!isHeadless)
            Runtime.Post(LoadTexts);

        var assets = new ContentAssets();
        var config = new GameConfig(assets);
        config.CharactersConfig!.Setup([.. LocalMetagame.Config.ConfigChars.Select(static character => new AllowedCharConfig(character))]);
        Matches = new MatchFactory(new SceneObjectFactory(assets, config), config, new SilentAnalytics());
    }

    public Runtime Runtime { get; }

    public MatchFactory Matches { get; }

    public void Dispose()
    {
        _scope.Dispose();
        Runtime.Dispose();
    }

    /// <summary>Runs with the first frame, because only the window knows which language the player's system speaks.</summary>
    private static void LoadTexts()
    {
        LocalizationManager.Initialize();
        LocalizationManager.StartSetPreferredLanguage(PlayerPreferences.Language);
    }
}
