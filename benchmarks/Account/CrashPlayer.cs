using System.Collections.Concurrent;
using System.Net.Sockets;
using Backend.Hosting;
using Game.Account.Chests;
using Game.Account.Connection;
using Game.Account.Matches;
using Game.Account.Players;
using Game.Account.Rewards;
using Game.Account.Routes;
using Game.Account.Shop;
using Google.Protobuf;
using Protos;

namespace Benchmarks.Account;

/// <summary>Finds matches and plays them, buys chests and names, and opens the chests, while the server dies under him, and knows what he must have.</summary>
/// <remarks>Whatever got no answer has either happened or not. But a match that he has entered counts, and once: its server reports it until somebody takes note.</remarks>
/// <param name="rooms">All match servers, by their matches.</param>
internal sealed class CrashPlayer(int number, ConcurrentDictionary<string, CrashRoom> rooms)
{
    public const string Mode = "solo";

    private const int ChestPrice = 15;
    private const int MatchGold = 3;
    private const int MatchTrophies = 2;
    private const string ChestType = "chest_1";

    private readonly Random _random = new(number);
    private string _token = "";
    private Wealth _wealth = new(0, 0, 0, 0, 0, 0);

    /// <summary>What the player would have if his last request had come through; none when he knows.</summary>
    private Wealth? _hoped;

    /// <summary>What his last match has brought, until its server knows that it counts; none while there is no such match.</summary>
    private PlayerExitArgs? _result;

    /// <summary>In milliseconds. Others who were sent there come meanwhile.</summary>
    private const int LongestMatch = 150;

    private static readonly TimeSpan LongestSearch = TimeSpan.FromSeconds(2);

    /// <summary>The deeds that were answered, or turned out to have happened.</summary>
    public Dictionary<string, int> Deeds { get; } = [];

    public int Doubts { get; private set; }

    /// <summary>Plays until the server is gone, or just looks whether all is there.</summary>
    /// <param name="cutting">Breaks his connections.</param>
    public async Task Live(int port, string roomKey, bool onlyLooks, CancellationToken cutting)
    {
        try
        {
            await using var player = await PlayerConnection.Open(port);
            await using var room = await PlayerConnection.Open(port, new Dictionary<string, string> { [RoomKey.Option] = roomKey });
            using var cut = cutting.Register(() => player.DisposeAsync().AsTask().ContinueWith(_ => room.DisposeAsync().AsTask(), TaskScheduler.Default));
            if (_result != null)
                await Report(room);

            var welcome = await ILogin.Over(player).Authenticate(new AuthenticatePlayerArgs { AccessToken = _token });
            var found = await Look(player, welcome);
            if (_token.Length == 0)
                (_token, _wealth) = (welcome.Token, found);

            Compare(found);
            while (!onlyLooks)
                await Act(player, room, welcome.DataPlayer.Id);
        }
        catch (Exception exception) when (exception is SocketException or IOException or OperationCanceledException or RequestException { Code: QuenzaCodes.Unknown or QuenzaCodes.Internal })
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
        _ => Play(player, room, playerId),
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

    private async Task Play(ClientConnection player, ClientConnection room, string playerId)
    {
        if (await FindMatch(player) is not { } match || !rooms.TryGetValue(match, out var server) || !await server.Enter(playerId, PlayerPass.Create(_token, playerId, match)))
            return;

        _result = new PlayerExitArgs { PlayerID = playerId, MatchID = match, Char = "gorilla", GoldReceived = MatchGold, ScoreDelta = MatchTrophies };
        _wealth = _wealth with { Gold = _wealth.Gold + MatchGold, Trophies = _wealth.Trophies + MatchTrophies, Matches = _wealth.Matches + 1 };
        await Task.Delay(_random.Next(LongestMatch));
        server.Leave(playerId);
        await Report(room);
    }

    /// <returns>None when there is no place for him now.</returns>
    private static async Task<string?> FindMatch(ClientConnection player)
    {
        var found = new TaskCompletionSource<string?>(TaskCreationOptions.RunContinuationsAsynchronously);
        player.Pushed += Hear;
        try
        {
            await IMatchmaking.Over(player).FindMatch(new FindMatchArgs { GameMode = Mode });
            return await found.Task.WaitAsync(LongestSearch);
        }
        catch (TimeoutException)
        {
            return null;
        }
        finally
        {
            player.Pushed -= Hear;
        }

        void Hear(string route, ByteString message)
        {
            if (route == IMatchmaking.Found.Route)
                found.TrySetResult(FindMatchAnswer.Parser.ParseFrom(message).MatchInfo?.MatchId);
        }
    }

    /// <summary>Tells how the player's match went, sometimes twice, as if the answer had been lost, and sometimes of one that he has never played.</summary>
    private async Task Report(ClientConnection room)
    {
        var result = _result!;
        await IMatchRemote.Over(room).PlayerExitRoom(result);
        _result = null;
        Deeds["match"] = Deeds.GetValueOrDefault("match") + 1;
        if (_random.Next(4) > 0)
            return;

        var repeated = result.Clone();
        repeated.MatchID = _random.Next(2) == 0 ? result.MatchID : $"{Guid.NewGuid()}";
        await IMatchRemote.Over(room).PlayerExitRoom(repeated);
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

            Finish("late answer");
        }

        _hoped = null;
        if (found != _wealth)
            throw new InvalidOperationException($"Player {number} has {found} and should have {_wealth}.");
    }

    /// <summary>What a player counts. The chests are those that he has bought.</summary>
    private sealed record Wealth(int Gold, int Gems, int Trophies, int Chests, int Matches, int Names);
}
