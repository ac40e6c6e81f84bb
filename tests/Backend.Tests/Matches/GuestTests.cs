/*
 * Sends encoded messages straight to a GuestServer, without a network, to check how it admits
 * guests who have no account. A guest's pass carries his secret, character, extras and name, and
 * the server builds his profile from it. Enter presents a pass for match "m", and Ask does the
 * encoding and decoding for every route. Refusals come back as answers without a profile, not as
 * exceptions.
 */
using Backend.Matches;
using Game.Account.Routes;
using Google.Protobuf;
using Protos;

namespace Backend.Tests.Matches;

public sealed class GuestTests
{
    private const string EnterRoute = "metagame.playerRemote.playerEnterRoom";

    /// <summary>
    /// xUnit creates a new instance of the class for every test case, so that no guest or match is
    /// left over from another one.
    /// </summary>
    private readonly GuestServer _server = new("solo", new ConfigGameInfo { ConfigChars = { new ConfigCharacter { Id = "lion" }, new ConfigCharacter { Id = "frog" } }, ConfigCharUpgrade = new ConfigCharUpgrade { GroundSpeedProgression = { 1, 2 } } });

    [Fact]
    public void Guests_are_who_their_secret_says()
    {
        // The name is the last part of the pass, so its colon must not cut it short.
        var pass = GuestPass.Create("lion", "Ann: the first");
        var answer = Enter(pass.AccessToken);
        Assert.Equal((pass.PlayerId, "Ann: the first", "lion", "solo"), (answer.Profile.Id, answer.Profile.Name, answer.Profile.Char, answer.GameMode));
        Assert.NotEqual(pass.PlayerId, GuestPass.Create("lion", "Ann: the first").PlayerId);
        Assert.DoesNotContain(pass.Secret, pass.ToString(), StringComparison.Ordinal);
    }

    /// <summary>
    /// In order: no pass, an unknown character, a blank name, a line break in the name, a name that
    /// is too long and a secret that is too short.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("guest:0123456789ABCDEF0123456789ABCDEF:dragon::Ann")]
    [InlineData("guest:0123456789ABCDEF0123456789ABCDEF:lion:: ")]
    [InlineData("guest:0123456789ABCDEF0123456789ABCDEF:lion::A\nnn")]
    [InlineData("guest:0123456789ABCDEF0123456789ABCDEF:lion::A name that is far too long")]
    [InlineData("guest:short:lion::Ann")]
    public void Improper_passes_let_nobody_in(string token) => Assert.Null(Enter(token).Profile);

    [Fact]
    public void What_a_guest_brings_counts_once_however_often_he_writes_it()
    {
        var once = Enter(GuestPass.Create("lion", "Ann", "upgrades,instinct").AccessToken).Profile;
        var often = Enter(GuestPass.Create("lion", "Ann", "upgrades,instinct,upgrades=3,upgrades,instinct=2").AccessToken).Profile;
        Assert.Equal(2, once.CharacterUpgrade.GroundSpeedProgression.Count);
        Assert.Equal(once.CharacterUpgrade, often.CharacterUpgrade);
        // 3600 times 9 characters make 32400, which is too long, and the pass is refused as a
        // whole.
        Assert.Null(Enter(GuestPass.Create("lion", "Ann", string.Concat(Enumerable.Repeat("upgrades,", 3600))).AccessToken).Profile);
    }

    /// <summary>
    /// Create mends names before they get into a pass: an empty one and U+3164, which looks blank,
    /// become "Guest", and 29 characters are cut to 20.
    /// </summary>
    [Theory]
    [InlineData("", "Guest")]
    [InlineData("\u3164", "Guest")]
    [InlineData("runner-of-the-northern-forest", "runner-of-the-northe")]
    public void Every_guest_has_a_name_that_can_be_shown(string name, string shown) =>
        Assert.Equal(shown, Enter(GuestPass.Create("lion", name).AccessToken).Profile.Name);

    [Fact]
    public void A_match_knows_its_players_until_it_ends()
    {
        var (ann, bob) = (GuestPass.Create("lion", "Ann"), GuestPass.Create("frog", "Bob"));
        Enter(ann.AccessToken);
        Enter(bob.AccessToken);
        // The answer leaves out those who are named as present, so bob remains.
        var others = Ask<GetMatchPlayersAnswer>("metagame.playerRemote.getMatchPlayers", new GetMatchPlayersArgs { MatchId = "m", PresentPlayerIds = { ann.PlayerId } });
        Assert.Equal((bob.PlayerId, bob.AccessToken), (Assert.Single(others.Players).Profile.Id, others.Players[0].AccessToken));

        // Ending a match makes the server forget it, so the second attempt fails.
        var end = new FinishMatchArgs { Match = new Match { MatchId = "m" } };
        Assert.Equal(QuenzaCodes.Ok, Ask<DefaultAnswer>("metagame.matchRemote.finishMatch", end).Code);
        Assert.NotEqual(QuenzaCodes.Ok, Ask<DefaultAnswer>("metagame.matchRemote.finishMatch", end).Code);
    }

    private PlayerEnterAnswer Enter(string token) => Ask<PlayerEnterAnswer>(EnterRoute, new PlayerEnterArgs { AccessToken = token, MatchId = "m" });

    private T Ask<T>(string route, IMessage args) where T : IMessage<T>, new()
    {
        var answer = new T();
        answer.MergeFrom(_server.Answer(route, args.ToByteArray()).GetAwaiter().GetResult());
        return answer;
    }
}
