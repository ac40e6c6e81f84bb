using Engine.Ui;
using Game.Account.Players;
using Game.Account.Routes;
using Game.Account.Tutorials;
using Game.Match.Animals;
using Game.Metagame;
using Game.Metagame.Players;
using Game.Platform.Collections;
using Game.Platform.RemoteSettings;
using Game.Platform.Reporting;
using Game.Platform.Sound;
using Game.Platform.Texts;
using Game.Screens.Characters;
using Game.Screens.Navigation;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Home;

/// <summary>One of the animals that a new player can choose from.</summary>
public sealed partial record Starter(CharacterObject Animal)
{
    [Bind, TextKey] public string NameKey => Animal.NameKey;
    [Bind, TextKey] public string TypeKey => Animal.CharacterType;
    [Bind, TextKey] public string DescriptionKey => $"{Animal.NameKey}_description";

    /// <summary>Whether the player is looking at this animal.</summary>
    [Bind] public partial bool IsSelected { get; set; }

    /// <summary>Whether the player is looking at another animal.</summary>
    [Bind] public partial bool IsPassedOver { get; set; }
}

public sealed partial class OnboardingSelectCharacterView : CanvasView;

/// <summary>Lets a new player choose the first animal. The screen cannot be skipped.</summary>
[Screen]
public sealed partial class OnboardingSelectCharacterViewController : SceneViewControllerImplementation<OnboardingSelectCharacterView>
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagamePlayerClient Player { get; }
    [Dependency] private partial IPlayers Players { get; }
    [Dependency] private partial AnimalLooks Animals { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial AudioSystem Audio { get; }
    [Dependency] private partial Screens Screens { get; }

    private readonly TaskCompletionSource<string> _choice = new(TaskCreationOptions.RunContinuationsAsynchronously);

    /// <summary>The animals to choose from, in random order.</summary>
    [Bind] public partial IReadOnlyList<Starter> Starters { get; private set; } = [];

    /// <summary>Whether no choice is being sent to the server.</summary>
    [Bind] public partial bool CanSelect { get; private set; } = true;

    /// <summary>Ends with the key of the animal when the server has stored the choice.</summary>
    public Task<string> Choice => _choice.Task;

    private string Options => string.Join('|', Starters.Select(static starter => $"char_{starter.Animal.Key}"));

    protected override void Present()
    {
        base.Present();
        var draft = RemoteConfig.Get<InitialCharacterDraft>("InitialCharacterDraft", new InitialCharacterDraft());
        if (draft.Value != 0 && ((CharacterEnum)draft.Value).ToCharacterId() is { } drawn)
            Draw(drawn).Forget();
        else
            Ask();
    }

    /// <summary>Does nothing, because there is no previous screen yet.</summary>
    protected override void OnBackPressed()
    {
    }

    private void Ask()
    {
        string[] keys = [.. TutorialConstants.InitialCharacters];
        keys.Shuffle();
        Starters = [.. keys.Select(key => Animals.Find(key, 0)).OfType<CharacterObject>().Select(static animal => new Starter(animal))];
        SoundsManager.ResetListener();
        SoundsManager.SetState("Main_Menu", "Main_Theme");
        SoundsManager.PlayMusic(SoundType.MusicMetagameStart, SoundType.MusicMetagameStop);
        Analytics.Send(new ShowChooseCharacterScreen(Options));
    }

    /// <summary>Uses the animal of an A/B test. If the server refuses it, the player chooses.</summary>
    private async Task Draw(string key)
    {
        if (!await Store(key, $"char_{key}"))
            Ask();
    }

    [Handler]
    private void LookAt(Starter chosen)
    {
        foreach (var starter in Starters)
            (starter.IsSelected, starter.IsPassedOver) = (ReferenceEquals(starter, chosen), !ReferenceEquals(starter, chosen));

        Laugh(chosen).Forget();
    }

    /// <summary>Lets an animal laugh, unless it is already heard because the tap has made it greet.</summary>
    private async Task Laugh(Starter chosen)
    {
        await chosen.Animal.LoadVoice();
        await GameTask.NextFrame();
        var laugh = chosen.Animal.GetSoundEvent(SoundType.CharacterVOEmoteLaugh);
        if (chosen.IsSelected && ViewInstance.Exists() && laugh.IsValid && !Audio.IsPlaying(laugh.Name!))
            laugh.Play();
    }

    [Handler] private void Select(Starter chosen) => Take(chosen.Animal.Key).Forget();

    private async Task Take(string key)
    {
        if (!CanSelect)
            return;

        CanSelect = false;
        if (!await Store(key, Options))
        {
            CanSelect = true;
            await Screens.Tell("error", "error_message", on: this);
        }
    }

    private async Task<bool> Store(string key, string options)
    {
        try
        {
            await Players.ChangeChar(new DefaultArgs { Parameter = key });
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            Log.Error($"failed ChangePlayerChar: {failure.Message}");
            return false;
        }

        Analytics.Send(new ChooseFirstCharacter(key, options));
        Caches.InventoryCache.SetupInitialCharacter(key);
        Caches.InventoryCache.SetCharacter(key);
        KeepFirstLoadout(key);
        Player.CompleteTutorialStep().Forget();
        _choice.TrySetResult(key);
        return true;
    }

    private void KeepFirstLoadout(string key)
    {
        var loadouts = Caches.Account.Get<DataLoadouts>();
        if (loadouts.Data.Loadouts.FirstOrDefault() is not { } first)
            return;

        first.CharId = key;
        loadouts.Data.Loadouts.Clear();
        loadouts.Data.Loadouts.Add(first);
        loadouts.Touch();
    }

    [Sample] private static void Sample(Account.PlayerAccount account) => account.Player.Touch();

    /// <summary>The animal that an A/B test gives to new players; 0 to let them choose.</summary>
    public sealed class InitialCharacterDraft
    {
        public int Value { get; set; }
    }

    [AnalyticsEvent("ShowChooseCharacterScreen")]
    private sealed record ShowChooseCharacterScreen(string CharsOptions);

    [AnalyticsEvent("ClickChooseCharacter")]
    private sealed record ChooseFirstCharacter(string Character, string CharsOptions);
}
