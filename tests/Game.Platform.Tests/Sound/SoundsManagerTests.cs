using Engine.Animation;
using Game.Platform.Assets;
using Game.Platform.Preferences;
using Game.Platform.Sound;
using Game.Testing;

namespace Game.Platform.Tests.Sound;

public sealed class SoundsManagerTests : RuntimeTest, IAssetBundleWrapper
{
    private readonly AudioBank _bank = new();

    public SoundsManagerTests()
    {
        ContentTypes.Include(typeof(SoundsManager).Assembly);
        foreach (var name in new[] { "Button", "MenuMusic", "MatchMusic" })
        {
            _bank.Sounds.Add(new SoundPatch { Name = name, Loop = true });
            _bank.Cues.Add(new SoundCue { Name = name, Play = [name] });
        }

        _bank.Cues.Add(new SoundCue { Name = "StopMenuMusic", Stop = ["MenuMusic"] });
        _bank.Cues.Add(new SoundCue { Name = "MuteAll", Mute = SoundBuses.All });
        _bank.Cues.Add(new SoundCue { Name = "UnmuteAll", Unmute = SoundBuses.All });
        _bank.Cues.Add(new SoundCue { Name = "MuteSfxAndVo", Mute = SoundBuses.Effects | SoundBuses.Voices });
        Sounds.AddBank("Test", _bank);
        SoundsManager.Instance!.Setup(this);
    }

    private static AudioSystem Sounds => Runtime.Current.Get<AudioSystem>();

    [Fact]
    public void The_same_music_goes_on_and_another_one_takes_its_place()
    {
        SoundsManager.PlayMusic(SoundType.MusicMetagameStart, SoundType.MusicMetagameStop);
        SoundsManager.PlayMusic(SoundType.MusicMetagameStart, SoundType.MusicMetagameStop);
        Assert.Equal(1, Sounds.VoiceCount);
        Assert.True(Sounds.IsPlaying(1));

        SoundsManager.PlayMusic(SoundType.MusicGameplayStart);
        Assert.Equal((false, true), (Sounds.IsPlaying(1), Sounds.IsPlaying(2)));

        PlayerPreferences.SoundMusicOn = false;
        SoundsManager.OnMusicEnabled(false);
        Assert.False(Sounds.IsPlaying(2));
        PlayerPreferences.SoundMusicOn = true;
        SoundsManager.OnMusicEnabled(true);
        Assert.True(Sounds.IsPlaying(3));
    }

    [Fact]
    public void The_players_switches_hold_back_sounds_but_not_the_controls()
    {
        Assert.NotEqual(0u, SoundsManager.Play(SoundType.ButtonCommon, new SceneObject("Thing")));
        PlayerPreferences.SoundFxOn = false;
        Assert.Equal(0u, SoundsManager.Play(SoundType.ButtonCommon, new SceneObject("Thing")));
        Assert.Equal(0u, SoundsManager.Play(SoundType.AmbientToFStart, new SceneObject("Thing")));
        SoundsManager.MuteAll();
        Assert.Equal(SoundBuses.All, Sounds.Muted);

        // After an ad, only the sounds that the player had switched on come back.
        SoundsManager.UnmuteAll();
        Assert.Equal(SoundBuses.Effects | SoundBuses.Voices, Sounds.Muted);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void What_the_player_wants_to_hear_waits_until_it_is_loaded(bool canKeepDownloads)
    {
        if (!canKeepDownloads)
            File.WriteAllText(Path.Combine(Directory.CreateDirectory(Runtime.Options.PersistentFolder).FullName, "Audio"), "");

        PlayerPreferences.SoundFxOn = false;
        Sounds.UnloadBank("Test");
        SoundsManager.PlayMusic(SoundType.MusicMetagameStart, SoundType.MusicMetagameStop);
        Assert.Equal(0, Sounds.VoiceCount);

        Sounds.AddBank("Test", _bank);
        Runtime.Set(new SoundBankContainer());
        var loader = new SoundBankListLoader();
        loader.LoadSoundBanks().Forget();
        Assert.True(Sounds.IsPlaying("MenuMusic"));
        Assert.Equal(SoundBuses.Effects | SoundBuses.Voices, Sounds.Muted);

        // Music that already plays goes on.
        loader.LoadSoundBanks().Forget();
        Assert.Equal(1, Sounds.VoiceCount);
    }

    [Fact]
    public void A_timeline_is_silent_for_who_wants_no_sounds()
    {
        var scene = new SceneObject("Scene");
        var director = scene.AddComponent<TimelineDirector>();
        var timeline = new Timeline { Tracks = [new SoundTrack { Clips = [new SoundClip { Sound = SoundType.ButtonCommon, Duration = 5 }] }] };
        director.Play(timeline);
        Frames(2);
        Assert.Equal(1, Sounds.VoiceCount);

        PlayerPreferences.SoundFxOn = false;
        director.Stop();
        director.Play(timeline);
        Frames(2);
        Assert.Equal(0, Sounds.VoiceCount);
    }

    [Fact]
    public void Some_objects_are_heard_once_and_others_again_and_again()
    {
        new SceneObject("Stream").AddComponent<ObjectPlaySound>().SoundType = SoundType.ButtonCommon;
        Frames(1200);
        Assert.Equal(1, Sounds.VoiceCount);
        var throat = new SceneObject("Throat");
        throat.AddComponent<ObjectRandomSound>().SoundType = SoundType.ButtonCommon;
        Frames(170);
        Assert.Equal(1, Sounds.VoiceCount);
        for (var i = 0; i < 3; i++)
        {
            Frames(1200);
            Assert.Equal(2, Sounds.VoiceCount);
            Sounds.StopLoops(throat);
            Frames(2);
            Assert.Equal(1, Sounds.VoiceCount);
        }
    }

    T? IAssetBundleWrapper.LoadAsset<T>(string assetName, bool cacheAsset) where T : class => Runtime.Current.Get<AssetDatabase>().Load<T>(assetName);

    void IAssetBundleWrapper.ClearCache()
    {
    }
}
