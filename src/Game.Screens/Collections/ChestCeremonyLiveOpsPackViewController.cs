using Engine.Sculpting;
using Engine.Ui;
using Game.Account;
using Game.Account.Characters;
using Game.Account.Collections;
using Game.Account.Rewards;
using Game.Metagame.Collections;
using Game.Platform.Sound;
using Game.Platform.Texts;
using Game.Screens.Chests;
using Game.Screens.Navigation;
using Protos;

namespace Game.Screens.Collections;

/// <summary>Opens the packs of one kind on the stage of chests: they land and burst, and the player turns the cards over, a few at a time.</summary>
[Screen]
public sealed partial class ChestCeremonyLiveOpsPackViewController : ViewControllerImplementation<ChestCeremonyLiveOpsPackView>, IAbout<MetagameLiveOpsPackRewardContent>
{
    private const int CardsOnPage = 5;

    private readonly TapWatch _taps = new();
    private readonly IDisposable _pictures;
    private MetagameLiveOpsPackRewardContent _model = null!;

    public ChestCeremonyLiveOpsPackViewController() => _pictures = Painter.Keep();

    [Dependency] private partial AssetDatabase Assets { get; }
    [Dependency] private partial AlbumPainter Painter { get; }

    /// <summary>The cards on the table; empty as long as the packs are closed.</summary>
    [Bind] public partial IReadOnlyList<PackCard> Cards { get; private set; } = [];

    /// <summary>Whether the packs burst now, so that smoke covers the table.</summary>
    [Bind] public partial bool IsBursting { get; private set; }

    [Bind]
    public string Title => IsBursting ? ""
        : Cards.Count == 0 ? LiveopsCollectionsLocalizer.LocalizePackRewardCeremonyTitle((int)_model.Pack.Amount)
        : LiveopsCollectionsLocalizer.LocalizeCardRewardCeremonyTitle(_model.Cards.Count + _model.Duplicates.Count);

    [Bind, TextKey] public string HintKey => _taps.HintKey;

    /// <summary>The number of packs that are opened together.</summary>
    [Bind] public string Count => !IsBursting && Cards.Count == 0 && _model.Pack.Amount > 1 ? $"x{_model.Pack.Amount}" : "";

    private static ChestStage? Stage => Runtime.Current.Scenes.FindFirst<ChestStage>();

    Type IAbout.ModelType => typeof(MetagameLiveOpsPackRewardContent);
    void IAbout.Take(object model) => _model = (MetagameLiveOpsPackRewardContent)model;

    protected override void Present()
    {
        base.Present();
        Run().Forget();
    }

    public override void Destroy()
    {
        _pictures.Dispose();
        base.Destroy();
    }

    /// <summary>Does nothing: the player sees all cards before leaving.</summary>
    protected override void OnBackPressed()
    {
    }

    /// <summary>Runs the ceremony, and closes after an error as well, so that the player is not stuck on an empty stage.</summary>
    private async Task Run()
    {
        try
        {
            await Open();
        }
        finally
        {
            if (ViewInstance.Exists())
                Close();
        }
    }

    private async Task Open()
    {
        PackCard[] cards = [.. _model.Cards.Concat(_model.Duplicates).Select(static reward => new PackCard(reward))];

        // Reading a picture starts to paint it, so that it is ready when its card is turned over.
        foreach (var card in cards)
            _ = (card.Card?.Land, card.Card?.Front, card.Card?.Figure);

        var best = (MetagameRarityType)cards.Where(static card => card.IsNew).Select(static card => (int)card.Reward.Rarity).DefaultIfEmpty(1).Max();
        var (stage, life) = (Stage, ViewInstance.Life);
        if (stage.Exists())
        {
            await _taps.Pause(stage.Land(Assets.Load<Model>($"CardPack{Math.Clamp(_model.Pack.Rarity, 1, PackContents.HighestRarity)}")!), life);
            stage.Tempt(best);
        }

        await _taps.Wait("tap_to_open", life);
        IsBursting = true;
        if (stage.Exists())
            await GameTask.Delay(stage.Burst(best, isNew: best >= MetagameRarityType.Legendary), cancellation: life);

        IsBursting = false;
        foreach (var page in cards.Chunk(CardsOnPage))
        {
            Cards = page;
            await GameTask.NextFrame(life);
            await _taps.Pause(ViewInstance.Deal(), life);

            // Cards are sorted from the best, which is turned over last.
            for (var place = page.Length - 1; place >= 0; place--)
            {
                var isSpecial = page[place].IsNew && page[place].Reward.Rarity >= (int)MetagameRarityType.Legendary;
                await _taps.Pause(ViewInstance.TurnOver(place, isSpecial), life);
                if (isSpecial && stage.Exists())
                    stage.Cheer((MetagameRarityType)page[place].Reward.Rarity, isNew: true);
            }

            await _taps.Wait("tap_to_continue", life);
        }
    }

    [Handler] private void Tap() => _taps.Tap();

    [Sample]
    private static void Sample(PlayerAccount account) => CollectionSamples.Furnish(account);

    [Sample]
    private static MetagameLiveOpsPackRewardContent Sample()
    {
        return MetagameLiveOpsPackRewardContent.Group([new Reward { Category = RewardCategory.Pack, Type = "3", Amount = 1, Rarity = 3 }, Card(16, 4), Card(11, 2), Card(6, 1), Card(14, 1), Gold(3)])[0];

        static Reward Card(int index, uint rarity) => new() { Category = RewardCategory.Card, Rarity = rarity, Amount = 1, Metadata = Mark(index) };
        static Reward Gold(int index) => new() { Category = RewardCategory.Currency, Type = "soft", Amount = 30, Metadata = Mark(index) };
        static RewardMetadata Mark(int index) => new() { Data = { [ProtoRewardExtension.PackIdKey] = "3", [ProtoRewardExtension.CardIndexKey] = $"{index}" } };
    }
}

/// <summary>A card from a pack with its place in the album, or the compensation for a card that the player already had.</summary>
public sealed partial record PackCard(Reward Reward)
{
    [Bind] public AlbumCard? Card => field ??= Reward.TryGetCardId(out var index) ? AlbumSet.FindCard(index) : null;
    [Bind] public bool IsNew => Reward.IsCollectionsCard;

    /// <summary>The compensation for a card that the player already had; none for a new card.</summary>
    [Bind] public Reward? Given => IsNew ? null : Reward;

    [Bind] public string Place => Card?.Set.Title ?? "";

    /// <summary>All places of the set, with this card marked.</summary>
    [Bind] public IReadOnlyList<PackPlace> Places => field ??= Card is { } card && IsNew ? [.. card.Set.Cards.Select(other => new PackPlace(other, other == card))] : [];

    [Bind] public bool CompletesSet => IsNew && Card is { Set.IsComplete: true };
}

/// <summary>A place in the set of a new card.</summary>
/// <param name="IsHere">Whether it is the place of the new card.</param>
public sealed partial record PackPlace([property: Bind] AlbumCard Card, [property: Bind] bool IsHere)
{
    [Bind] public bool IsOwned => Card.IsStuck && !IsHere;
    [Bind] public bool IsOpen => !Card.IsStuck;
}

/// <summary>The table on which the cards are turned over.</summary>
public sealed partial class ChestCeremonyLiveOpsPackView : CanvasView
{
    private const float SecondsBetweenCards = 0.09f, SecondsUntilDealt = 0.35f;

    private readonly CancellationTokenSource _life = new();

    [Part] private RectTransform _cards = null!;

    /// <summary>Cancelled when the view is destroyed.</summary>
    public CancellationToken Life => _life.Token;

    /// <summary>Lets the cards fly onto the table, face down.</summary>
    /// <returns>Duration in seconds.</returns>
    public float Deal()
    {
        var delay = 0f;
        foreach (var card in _cards.GetComponentsInChildren<PackCardView>())
            card.Deal(delay += SecondsBetweenCards);

        SoundsManager.Play(SoundType.ChestUp, SceneObject);
        return delay + SecondsUntilDealt;
    }

    /// <inheritdoc cref="Deal"/>
    public float TurnOver(int place, bool isSpecial) => _cards.GetComponentsInChildren<PackCardView>().ElementAt(place).TurnOver(isSpecial);

    protected override void OnDestroy()
    {
        _life.Cancel();
        base.OnDestroy();
    }
}
