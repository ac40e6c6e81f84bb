using Engine.Ui;
using Game.Match.Arena;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Tests.Flow;
using Game.Platform.Assets;
using Game.Platform.Sound;
using Game.Platform.Texts;
using Game.Screens.Hud;
using MatchType = Game.Match.Flow.MatchType;

namespace Game.Screens.Tests.Hud;

/// <summary>A hosted match with one player, and the complete view of it.</summary>
internal sealed class HudMatch : IDisposable
{
    private readonly OpenMatch _match;

    /// <param name="gameMode">The key of the game mode.</param>
    /// <param name="character">The key of the player's animal.</param>
    /// <param name="type">The type of the match; by default that of the game mode.</param>
    /// <param name="isGuest">Whether the player has no account.</param>
    public HudMatch(string gameMode = "solo", string character = "frog", MatchType? type = null, bool isGuest = false)
    {
        Exit.IsGuest = isGuest;
        ContentTypes.Include(typeof(GameplayView).Assembly);
        (_match, Ann) = OpenMatch.Hosted("ann", gameMode, static rules => rules.ArenaDefinitions = new ArenaDataDefinitions { MinimapSprite = Runtime.Current.Get<AssetDatabase>().Load<Sprite>("map"), MinimapSize = 200 }, character: character, type: type);
        var isRead = false;
        Ann.Side.Run(LocalizationManager.Initialize);
        Ann.Side.Run(() => LocalizationManager.StartSetPreferredLanguage("en", () => isRead = true));
        Assert.True(SpinWait.SpinUntil(
            () =>
            {
                Wait(0.05);
                return isRead;
            },
            TimeSpan.FromMinutes(2)));
        Ann.Side.Run(() => Runtime.Current.Set(Exit));
        Root = Ann.Side.Run(static () => Runtime.Current.Get<AssetDatabase>().Load<SceneObject>("GameplayView")!.Instantiate());
        Wait(1);
    }

    public Visitor Ann { get; }

    public SceneObject Root { get; }

    public MatchExit Exit { get; } = new();

    public Runtime Runtime => Ann.Side.Runtime;

    public MatchReferee Referee => _match.Referee;

    public IReadOnlyList<SceneObject> Bots => [.. Referee.PlayersCollection.BotsInGame];

    public T Find<T>() where T : Component => Root.GetComponentInChildren<T>(includeInactive: true)!;

    public T Find<T>(string name) where T : Component => Root.GetComponentsInChildren<T>(includeInactive: true).First(found => found.Name == name);

    /// <summary>All texts that are visible now.</summary>
    public IEnumerable<string> Texts => Root.GetComponentsInChildren<Text>().Where(static text => text.Value.Length > 0).Select(static text => text.Value);

    public void Kill(SceneObject victim, SceneObject? killer, ChangeHealthOrigin origin = ChangeHealthOrigin.DamageBow)
    {
        Ann.Side.Run(() => victim.GetComponent<HealthController>()!.TakeDamage(1_000_000, killer, origin, bypassInvincibility: true, isCritical: false));
        Wait(0.3);
    }

    public void Wait(double seconds) => _match.Wait(seconds);

    public void Wait(double seconds, int framesPerSecond) => _match.Wait(seconds, _ => framesPerSecond);

    /// <summary>Lets music and sounds play. Their banks are loaded on other threads, which can take longer than a short match.</summary>
    public void LoadSounds()
    {
        var banks = Ann.Side.Run(static () =>
        {
            SoundsManager.Instance!.Setup(new ContentAssets());
            return Runtime.Current.Get<SoundBankListLoader>().LoadSoundBanks();
        });
        Patience.Until(() => banks.IsCompleted, () =>
        {
            Thread.Sleep(5);
            Wait(0.02);
        });
    }

    public void Dispose() => _match.Dispose();
}
