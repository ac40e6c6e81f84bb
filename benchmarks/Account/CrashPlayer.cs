using System.Net.Sockets;
using Backend.Hosting;
using Game.Account.Connection;
using Game.Account.Matches;
using Game.Account.Players;
using Game.Account.Routes;
using Protos;

namespace Benchmarks.Account;

/// <summary>Buys names and plays matches while the server dies under him, and knows what he must have.</summary>
/// <remarks>Whatever got no answer has either happened or not; a match is reported again until somebody takes note.</remarks>
internal sealed class CrashPlayer(int number)
{
    private readonly Random _random = new(number);
    private string _token = "";
    private string _name = "";
    private string _wanted = "";
    private string _match = "";
    private int _gems;
    private bool _isRich;

    public int Purchases { get; private set; }
    public int Matches { get; private set; }
    public int Doubts { get; private set; }

    /// <summary>Plays until the server is gone, or just looks whether all is there.</summary>
    public async Task Live(int port, string roomKey, bool onlyLooks)
    {
        try
        {
            await using var player = await PlayerConnection.Open(port);
            await using var room = await PlayerConnection.Open(port, new Dictionary<string, string> { [RoomKey.Option] = roomKey });
            var welcome = await ILogin.Over(player).Authenticate(new AuthenticatePlayerArgs { AccessToken = _token });
            if (_token.Length == 0)
                (_token, _name, _gems) = (welcome.Token, welcome.DataPlayer.Name, welcome.DataPlayer.Gems);

            await Compare(player, welcome.DataPlayer);
            if (!_isRich)
                await Redeem(player);

            while (!onlyLooks)
                await (_random.Next(2) == 0 ? Buy(player) : Play(room, welcome.DataPlayer.Id));
        }
        catch (Exception exception) when (exception is SocketException or IOException or RequestException { Code: QuenzaCodes.Unknown })
        {
            Doubts += _wanted.Length > 0 || _match.Length > 0 ? 1 : 0;
        }
    }

    private async Task Redeem(ClientConnection player)
    {
        await Try(IRedeemCodes.Over(player).RedeemCode(new RedeemCodeArgs { Code = AccountCrash.Code }));
        await Try(IPlayers.Over(player).ClaimReward(new DefaultArgs { Parameter = $"code-{AccountCrash.Code}" }));
        BecomeRich();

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

    private void BecomeRich() => (_isRich, _gems) = (true, _gems + AccountCrash.Gems);

    private async Task Buy(ClientConnection player)
    {
        _wanted = $"Name {Purchases + 1}";
        await IPlayers.Over(player).ChangeName(new DefaultArgs { Parameter = _wanted });
        (_name, _wanted) = (_wanted, "");
        Purchases++;
    }

    private async Task Play(ClientConnection room, string playerId)
    {
        if (_match.Length == 0)
            _match = $"match {number} {Matches}";

        await IMatchRemote.Over(room).PlayerExitRoom(new PlayerExitArgs { PlayerID = playerId, MatchID = _match, Char = "fox" });
        _match = "";
        Matches++;
    }

    private async Task Compare(ClientConnection player, DataPlayer account)
    {
        if (_wanted.Length > 0 && account.Name == _wanted)
        {
            _name = _wanted;
            Purchases++;
        }

        if (!_isRich && account.Gems >= AccountCrash.Gems)
            BecomeRich();

        _wanted = "";
        Expect(_name, account.Name);
        Expect(Purchases, account.ChangeNameCount);
        Expect(_gems - Purchases, account.Gems);

        var profile = await IPlayers.Over(player).GetMetagamePlayerProfile(new DefaultArgs { Parameter = account.Id });
        var matches = profile.MetagamePlayerProfile.Stats.CharStats.Values.Sum(static stats => stats.MatchesPlayed);
        if (_match.Length == 0 || matches != Matches + 1)
            Expect(Matches, matches);
    }

    private void Expect(object expected, object found)
    {
        if ($"{expected}" != $"{found}")
            throw new InvalidOperationException($"Player {number} has {found} and should have {expected}.");
    }
}
