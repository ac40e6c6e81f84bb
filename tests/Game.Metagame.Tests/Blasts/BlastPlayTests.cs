using Backend.Blasts;
using Backend.Hosting;
using Game.Account.Blasts;
using Game.Account.Rewards;
using Game.Match.Configuration;
using Game.Metagame.Blasts;
using Google.Protobuf;
using Protos;

namespace Game.Metagame.Tests.Blasts;

public sealed partial class BlastPlayTests : BothSidesTest
{
    private readonly List<MetagameBlastCache.UpdateReason> _news = [];

    public BlastPlayTests()
    {
        Config.MergeFrom(LocalMetagameConfigClient.GetLocalGameConfig());
        Config.ConfigAbTests.Defaults["blast_enabled"] = "true";
    }

    [Dependency] private static partial MetagameBlastClient Blasts { get; }
    [Dependency] private static partial AssetDatabase Assets { get; }

    private MetagameBlastCache Cache => Caches.BlastCache;

    [Fact]
    public void A_player_gets_through_all_boards_to_the_grand_prize()
    {
        Login();
        Change(static account => account.Wallet.EarnGems(10_000));

        // There may be a pause.
        Wait(Blasts.GetBlasts());
        while (!Cache.HasActiveBlast)
        {
            Wait(24 * 60 * 60);
            Wait(Blasts.GetBlasts());
        }

        var (flips, prizes) = (0, 0);
        while (Cache.HasActiveBlast)
        {
            if (Cache.PlayerNeedsPicks)
                Wait(Blasts.ExitBoard());

            if (Cache.Blast!.CurrentBoard.Entered != true)
                Wait(Blasts.EnterBoard());

            var board = Cache.Blast.GetCurrentBoard()!;
            Assert.Equal(flips, board.SymbolsFlipped.Count);
            var answer = Wait(Blasts.FlipSymbol(flips + 1));
            RewardRules.Earn(Account, answer.CollectedRewards, Now);
            prizes += answer.Symbol.Type == BlastExtension.JackpotSymbol ? 1 : 0;
            flips = answer.Symbol.Type == BlastExtension.JackpotSymbol ? 0 : flips + 1;
            Wait(Blasts.Follow(answer.NextAction));
            Agree();
        }

        Assert.Equal(Cache.Blast!.Boards.Count, prizes);
    }

    [Fact]
    public void Time_ends_a_blast_once()
    {
        Cache.UpdateCache(new GetBlastsResponse { Blasts = { new Blast { Id = "7", Scheduling = new BlastScheduling { EndDate = (ulong)Now + 10 } } } });
        Cache.AddCacheObserverCallback(cache => _news.Add(cache.CacheUpdateReason));
        Wait(9);
        Assert.Empty(_news);
        Wait(1);
        Wait(100);
        Assert.Equal([MetagameBlastCache.UpdateReason.BlastTimeFinished], _news);
    }

    protected override AccountServerOptions Configure(AccountServerOptions options) => options with { Plans = [JsonParser.Default.Parse<BlastPlan>(Assets.LoadText("blast"))] };
}
