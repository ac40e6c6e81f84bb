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

/// <summary>
/// A player who plays matches, buys chests and names, and opens chests while the server is repeatedly killed. It tracks what the account
/// must contain.
/// </summary>
/// <remarks>
/// A request without a response is repeated with the same id, and must take effect only once. The same holds for the result of a match,
/// which the match server repeats until it is confirmed.
/// </remarks>
/// <param name="rooms">All match servers, by match id.</param>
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

    /// <summary>The request to which no response has arrived; null if there is none.</summary>
    private Request? _doubt;

    private ulong _lastName;
    private bool _hasPresent;

    /// <summary>The result of the last match, until the account server has confirmed it; null if there is none.</summary>
    private PlayerExitArgs? _result;

    /// <summary>The longest match in milliseconds. In this time, other players can join it.</summary>
    private const int LongestMatch = 150;

    private static readonly TimeSpan LongestSearch = TimeSpan.FromSeconds(2);

    /// <summary>The number of requests with a response, by kind.</summary>
    public Dictionary<string, int> Deeds { get; } = [];

    public int Doubts { get; private set; }

    /// <summary>Plays until the server is gone, or only checks the account.</summary>
    /// <param name="begun">Completed when the player has done something.</param>
    /// <param name="cutting">Cuts the player's connections.</param>
    public async Task Live(int port, string roomKey, bool onlyLooks, TaskCompletionSource begun, CancellationToken cutting)
    {
        try
        {
            await using var player = await PlayerConnection.Open(port);
            await using var room = await PlayerConnection.Open(port, new Dictionary<string, string> { [RoomKey.Option] = roomKey });
            using var cut = cutting.Register(() => player.DisposeAsync().AsTask().ContinueWith(_ => room.DisposeAsync().AsTask(), TaskScheduler.Default));
            if (_result != null)
                await Report(room);

            var welcome = await ILogin.Over(player).Authenticate(new AuthenticatePlayerArgs { AccessToken = _token });
            if (_token.Length == 0)
                (_token, _wealth) = (welcome.Token, await Look(player, welcome));

            if (_doubt != null)
            {
                await Do(player, _doubt);
                welcome = await ILogin.Over(player).Authenticate(new AuthenticatePlayerArgs { AccessToken = _token });
            }

            if (await Look(player, welcome) is var found && found != _wealth)
                throw new InvalidOperationException($"Player {number} has {found} and should have {_wealth}.");

            while (!onlyLooks)
            {
                await Act(player, room, welcome.DataPlayer.Id);
                begun.TrySetResult();
            }
        }
        catch (Exception exception) when (exception is SocketException or IOException or OperationCanceledException or RequestException { Code: QuenzaCodes.Unknown or QuenzaCodes.Internal })
        {
            Doubts += _doubt == null ? 0 : 1;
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
        _ when _wealth.Gems < ChestPrice && !_hasPresent => Do(player, "code", async asked =>
        {
            await IRedeemCodes.Over(asked).RedeemCode(new RedeemCodeArgs { Code = AccountCrash.Code });
            _hasPresent = true;
            return _wealth;
        }),
        _ when _wealth.Gems < ChestPrice => Do(player, "present", async asked =>
        {
            await IPlayers.Over(asked).ClaimReward(new DefaultArgs { Parameter = $"code-{AccountCrash.Code}" });
            return _wealth with { Gems = _wealth.Gems + AccountCrash.Gems };
        }),
        0 => Do(player, "name", async asked =>
        {
            await IPlayers.Over(asked).ChangeName(new DefaultArgs { Parameter = $"Name {_wealth.Names + 1}" });
            return _wealth with { Gems = _wealth.Gems - 1, Names = _wealth.Names + 1 };
        }),
        1 => Do(player, "purchase", async asked =>
        {
            await IShop.Over(asked).Purchase(new PurchaseArgs { ProductSection = "1_section_chests", ProductId = $"shop_{ChestType}" });
            return _wealth with { Gems = _wealth.Gems - ChestPrice, Chests = _wealth.Chests + 1 };
        }),
        2 when _wealth.Chests > 0 => Do(player, "chest", async asked =>
        {
            var opened = await IChests.Over(asked).OpenShopChest(new OpenChestArgs { ChestId = ChestType });
            return _wealth with { Chests = _wealth.Chests - 1, Gold = _wealth.Gold + opened.Rewards.GetGoldRewards(), Gems = _wealth.Gems + opened.Rewards.GetGemRewards() };
        }),
        _ => Play(player, room, playerId),
    };

    private Task Do(ClientConnection player, string deed, Func<IRequestSender, Task<Wealth>> ask) => Do(player, new Request(deed, ++_lastName, ask));

    private async Task Do(ClientConnection player, Request request)
    {
        _doubt = request;
        _wealth = await request.Ask(player.As(new Deed(request.Name, request.Name - 1, IsInDoubt: false)));
        _doubt = null;
        Deeds[request.Deed] = Deeds.GetValueOrDefault(request.Deed) + 1;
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

    /// <returns>The match id; null when no match has a free place.</returns>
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

    /// <summary>
    /// Reports the result of the player's match, sometimes twice, as after a lost response, and sometimes of a match that the player never
    /// entered.
    /// </summary>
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

    /// <summary>The values of the account that are checked. Chests are those that the player has bought.</summary>
    private sealed record Wealth(int Gold, int Gems, int Trophies, int Chests, int Matches, int Names);

    /// <param name="Ask">Sends the request and returns the account's new values.</param>
    private sealed record Request(string Deed, ulong Name, Func<IRequestSender, Task<Wealth>> Ask);
}
