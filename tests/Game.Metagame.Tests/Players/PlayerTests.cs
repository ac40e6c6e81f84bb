using Game.Account.Tutorials;
using Game.Metagame.Players;
using Game.Platform.Preferences;
using Protos;
using Player = Game.Metagame.Players.Player;

namespace Game.Metagame.Tests.Players;

/// <summary>Several players use the same device.</summary>
public sealed class PlayerTests : RuntimeTest
{
    [Fact]
    public void Who_plays_elsewhere_comes_back_to_what_he_has_reached()
    {
        // Both accounts are older than the preferences that each account has for itself.
        new Player("home").Save("his", "1");
        new Player("friend").Save("his, too", "2");
        Runtime.Get<PreferenceStore>().SetInt("MaxTrophies", 800);
        Play("friend");
        Assert.Equal(0, PlayerPreferences.GetMaxTrophies());
        PlayerPreferences.SetMaxTrophies(20);
        PlayerPreferences.SetReminderAppeared(ConditionalTutorialType.CharUpgrade);
        PlayerPreferences.SoundFxOn = false;

        var player = Play("home");
        Assert.Equal((800, false, false), (PlayerPreferences.GetMaxTrophies(), PlayerPreferences.GetReminderAppearedOnce(ConditionalTutorialType.CharUpgrade), PlayerPreferences.SoundFxOn));
        player.Admit("ann", new ChinaLoginAnswer());
        Assert.Equal(800, PlayerPreferences.GetMaxTrophies());
        player.Admit("bob", new ChinaLoginAnswer());
        Assert.Equal(0, PlayerPreferences.GetMaxTrophies());

        Play("friend").Forget();
        Assert.Equal((0, false, false), (PlayerPreferences.GetMaxTrophies(), PlayerPreferences.GetReminderAppearedOnce(ConditionalTutorialType.CharUpgrade), PlayerPreferences.SoundFxOn));
        player.Admit("ann", new ChinaLoginAnswer());
        player.Enter();
        Assert.Equal(800, PlayerPreferences.GetMaxTrophies());
        PlayerPreferences.UnlockNewLeague(2);
        PlayerPreferences.SetReminderAppeared(ConditionalTutorialType.CharUpgrade);
        player.Forget();
        Assert.True(PlayerPreferences.CheckNewLeagueUnlocked(2));
        Assert.Equal((0, false), (PlayerPreferences.GetMaxTrophies(), PlayerPreferences.SoundFxOn));
        Assert.False(Runtime.Get<PreferenceStore>().Has("IsOnCooldownForReminder_CharUpgrade-ttl"));

        static Player Play(string server)
        {
            var player = new Player(server);
            player.Enter();
            return player;
        }
    }

    /// <summary>A server that cannot open its accounts for a day gives all players new ones.</summary>
    [Theory]
    [InlineData("home")]
    [InlineData("friend")]
    public void What_is_known_of_an_account_waits_for_it_unless_the_player_has_deleted_it(string server)
    {
        new Player("home").Save("his", "1");
        var player = new Player(server);
        player.Enter();
        player.Accept("token", "1");
        PlayerPreferences.NumberOfMatchesPlayed = 250;
        PlayerPreferences.UnlockNewLeague(4);
        player.Accept("token", "2");
        Assert.Equal((0, true), (PlayerPreferences.NumberOfMatchesPlayed, PlayerPreferences.CheckNewLeagueUnlocked(4)));
        PlayerPreferences.NumberOfMatchesPlayed = 3;

        player.Accept("token", "1");
        Assert.Equal((250, false), (PlayerPreferences.NumberOfMatchesPlayed, PlayerPreferences.CheckNewLeagueUnlocked(4)));
        PlayerPreferences.IsLeaving = true;
        player.Accept("token", "1");
        player.Accept("token", "2");
        Assert.Equal(3, PlayerPreferences.NumberOfMatchesPlayed);
        PlayerPreferences.IsLeaving = true;
        player.Accept("token", "3");
        player.Accept("token", "2");
        Assert.Equal(0, PlayerPreferences.NumberOfMatchesPlayed);
    }

    [Fact]
    public void What_a_guest_has_reached_waits_for_the_first_who_has_nothing()
    {
        var player = new Player("home");
        player.Save("guest's", "");
        Assert.Equal("ann's", Admit("ann", "ann's"));
        Assert.Equal("guest's", Admit("bob"));
        Assert.Equal("ann's", Admit("ann"));
        Assert.Equal("", Admit("cid"));

        string Admit(string userId, string account = "")
        {
            player.Admit(userId, new ChinaLoginAnswer { AccessToken = account });
            return player.AccessToken;
        }
    }
}
