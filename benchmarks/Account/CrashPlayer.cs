using System.Net.Sockets;
using Backend.Hosting;
using Game.Account.Chests;
using Game.Account.Connection;
using Game.Account.Matches;
using Game.Account.Players;
using Game.Account.Rewards;
using Game.Account.Routes;
using Game.Account.Shop;
using Protos;

namespace Benchmarks.Account;

/// <summary>Plays matches, buys chests and names, and opens the chests, while the server dies under him, and knows what he must have.</summary>
/// <remarks>Whatever got no answer has either happened or not; a match is reported again until somebody takes note.</remarks>
internal sealed class CrashPlayer(int number)
{
    private const int ChestPrice = 15;
    private const int MatchGold = 3;
    private const int MatchTrophies = 2;
    private const string ChestType = "chest_1";

    private readonly Random _random = new(number);
    private string _token = "";
    private Wealth _wealth = new(0, 0, 0, 0, 0, 0);

    /// <summary>What the player would have if his last request had come through; none when he knows.</summary>
    private Wealth? _hoped;

    private int _match;

    /// <summary>The deeds that were answered, or turned out to have happened.</summary>
    public Dictionary<string, int> Deeds { get; } = [];

    public int Doubts { get; private set; }

    /// <summary>Plays until the server is gone, or just looks whether all is there.</summary>
    public async Task Live(int port, string roomKey, bool onlyLooks)
    {
        try
        {
            await using var player = await PlayerConnection.Open(port);
            await using var room = await PlayerConnection.Open(port, new Dictionary<string, string> { [RoomKey.Option] = roomKey });
            var welcome = await ILogin.Over(player).Authenticate(new AuthenticatePlayerArgs { AccessToken = _token });
            var found = await Look(player, welcome);
            if (_token.Length == 0)
                (_token, _wealth) = (welcome.Token, found);

            Compare(found);
            while (!onlyLooks)
                await Act(player, room, welcome.DataPlayer.Id);
        }
        catch (Exception exception) when (exception is SocketException or IOException or RequestException { Code: QuenzaCodes.Unknown })
        {
            Doubts += _hoped == null ? 0 : 1;
        }
    }

    private static async Task<Wealth> Look(ClientConnection player, AuthenticatePlayerAnswer account)
    {
        var profile = await IPlayers.Over(player).GetMetagamePlayerProfile(new DefaultArgs { Parameter = account.DataPlayer.Id });
        var matches = profile.MetagamePlayerProfile.Stats.CharStats.Values.Sum(static stats => (int)stats.MatchesPlayed);
        return new Wealth((int)account.DataPlayer.Gold, account.DataPlayer.Gems, (int)account.DataPlayer.Trophies, account.DataPlayerChests.ShopChests.Count, matches, (int)account.DataPlayer.ChangeNameCount);
    }

    private Task Act(ClientConnection player, ClientConnection room, string playerId) => _random.Next(4) switch
    {
        _ when _wealth.Gems < ChestPrice => Do("present", _wealth with { Gems = _wealth.Gems + AccountCrash.Gems }, () => Redeem(player)),
        0 => Do("name", _wealth with { Gems = _wealth.Gems - 1, Names = _wealth.Names + 1 }, () => IPlayers.Over(player).ChangeName(new DefaultArgs { Parameter = $"Name {_wealth.Names + 1}" })),
        1 => Do("purchase", _wealth with { Gems = _wealth.Gems - ChestPrice, Chests = _wealth.Chests + 1 }, () => IShop.Over(player).Purchase(new PurchaseArgs { ProductSection = "1_section_chests", ProductId = $"shop_{ChestType}" })),
        2 when _wealth.Chests > 0 => Open(player),
        _ => Do("match", _wealth with { Gold = _wealth.Gold + MatchGold, Trophies = _wealth.Trophies + MatchTrophies, Matches = _wealth.Matches + 1 }, () => Report(room, playerId)),
    };

    private async Task Do(string deed, Wealth after, Func<Task> act)
    {
        _hoped = after;
        await act();
        Finish(deed);
    }

    /// <summary>Only the answer tells what was in the chest.</summary>
    private async Task Open(ClientConnection player)
    {
        _hoped = _wealth with { Chests = _wealth.Chests - 1 };
        var opened = await IChests.Over(player).OpenShopChest(new OpenChestArgs { ChestId = ChestType });
        _hoped = _hoped with { Gold = _hoped.Gold + opened.Rewards.GetGoldRewards(), Gems = _hoped.Gems + opened.Rewards.GetGemRewards() };
        Finish("chest");
    }

    private static async Task Redeem(ClientConnection player)
    {
        await Try(IRedeemCodes.Over(player).RedeemCode(new RedeemCodeArgs { Code = AccountCrash.Code }));
        await Try(IPlayers.Over(player).ClaimReward(new DefaultArgs { Parameter = $"code-{AccountCrash.Code}" }));

        // An earlier attempt may have come through without an answer.
        static async Task Try(Task attempt)
        {
            try
            {
                await attempt;
            }
            catch (RequestException refusal) when (refusal.Code == QuenzaCodes.Conflict)
            {
            }
        }
    }

    private async Task Report(ClientConnection room, string playerId)
    {
        await IMatchRemote.Over(room).PlayerExitRoom(new PlayerExitArgs { PlayerID = playerId, MatchID = $"match {number} {_match}", Char = "gorilla", GoldReceived = MatchGold, ScoreDelta = MatchTrophies });
        _match++;
    }

    private void Finish(string deed)
    {
        (_wealth, _hoped) = (_hoped!, null);
        Deeds[deed] = Deeds.GetValueOrDefault(deed) + 1;
    }

    private void Compare(Wealth found)
    {
        if (_hoped is { } hoped && found != _wealth)
        {
            // Nobody has told the player what was in the chest that he has opened.
            if (hoped.Chests < _wealth.Chests && found.Gold > _wealth.Gold)
                _hoped = hoped with { Gold = Math.Min(found.Gold, _wealth.Gold + AccountCrash.MostGoldInChest), Gems = Math.Clamp(found.Gems, _wealth.Gems, _wealth.Gems + AccountCrash.MostGemsInChest) };

            _match += hoped.Matches - _wealth.Matches;
            Finish("late answer");
        }

        _hoped = null;
        if (found != _wealth)
            throw new InvalidOperationException($"Player {number} has {found} and should have {_wealth}.");
    }

    /// <summary>What a player counts. The chests are those that he has bought.</summary>
    private sealed record Wealth(int Gold, int Gems, int Trophies, int Chests, int Matches, int Names);
}
