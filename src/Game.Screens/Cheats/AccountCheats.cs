using Game.Match.Hosting;
using Game.Metagame;
using Game.Metagame.Cheats;
using Game.Platform.Cheats;
using Game.Screens.Navigation;
using Game.Screens.Rewards;

namespace Game.Screens.Cheats;

/// <summary>Lets testers have what others play for, where the server of accounts allows it.</summary>
[InMenus]
internal sealed partial class AccountCheats : IDisposable
{
    private const string StackWithCheats = "test";

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial DebugConsole Console { get; }
    [Dependency] private partial MetagameCheatsClient Client { get; }
    [Dependency] private partial RewardPresentation Presentation { get; }
    [Dependency] private partial ServerDefines Defines { get; }

    private readonly IDisposable? _answers;

    public AccountCheats() => _answers = Defines.CheatsEnabled && Caches.MetaCache.ServerStack == StackWithCheats ? Console.Listen(this) : null;

    public void Dispose() => _answers?.Dispose();

    [Answers] private async Task GiveMultipleRewards() => await Presentation.Show(await Client.GiveMultipleRewards(), "cheats");
    [Answers] private Task SetAdsSegment(QaOptions options) => Client.SetAdsSegment(options.AdsSegment);
}
