/*
 * Runs the game headless at two levels: MatchProgram as far as its loading picture, and BotMatch
 * through 600 ticks of each mode. The first two tests call ShowLoading and look at the state it
 * leaves; the last one gathers log entries while bots play and expects none beyond plain
 * information.
 */
using Game.Match.Flow;
using Game.Platform.Preferences;
using Game.Platform.Sound;
using Thicket.Play;

namespace Thicket.Tests;

public sealed class MatchProgramTests
{
    /// <summary>The ticks of each match: enough for bots to land, find something and fight.</summary>
    private const int TicksOfEach = 600;

    [Fact]
    public void Players_hear_something_from_the_loading_picture_on()
    {
        using var program = new MatchProgram(isHeadless: true, RoleOptions.Read([], hasHost: false)!);
        // Not valid yet, which shows that ShowLoading brings the sounds. It is not awaited, so
        // they have to be there when it returns.
        Assert.False(SoundsManager.Instance!.GetSoundEvent(SoundType.ButtonCommon).IsValid);
        program.ShowLoading().Forget();
        Assert.True(SoundsManager.Instance!.GetSoundEvent(SoundType.ButtonCommon).IsValid);
        Assert.True(SoundsManager.Instance!.GetSoundEvent(SoundType.MusicGameplayStart).IsValid);
    }

    [Fact]
    public void Matches_without_the_menus_keep_to_the_players_frame_rate()
    {
        var folder = Directory.CreateTempSubdirectory("player");
        using (var program = new MatchProgram(isHeadless: true, RoleOptions.Read([], hasHost: false)!, new RuntimeOptions { Headless = true, PersistentFolder = folder.FullName }))
        {
            // Has to be set before ShowLoading, because the cap is read right after it.
            PlayerPreferences.MaxFps = 30;
            program.ShowLoading().Forget();
            Assert.Equal(30, program.Runtime.Time.FrameCap);
        }

        // Comes after the using block, so the program is disposed before its folder goes.
        folder.Delete(recursive: true);
    }

    [Fact]
    public void Servers_play_every_mode_without_what_is_only_seen_or_heard()
    {
        var messages = new List<LogEntry>();
        using var match = new BotMatch();
        Runtime.Current.Log.Received += entry =>
        {
            if (entry.Type != LogType.Info)
                messages.Add(entry);
        };

        foreach (var mode in match.Modes)
        {
            match.Load(mode);
            match.Referee.OnFirstPlayerConnects(initialScore: 0, estimatedSeconds: 5);
            for (var tick = 0; tick < TicksOfEach; tick++)
                match.Frame();

            // No mode may end its match within the 600 ticks.
            Assert.Equal(MatchState.Running, match.Referee.State);
            match.End();
        }

        Assert.Empty(messages);
    }
}
