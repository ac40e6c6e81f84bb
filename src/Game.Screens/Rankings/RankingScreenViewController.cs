using Engine.Ui;
using Game.Account;
using Game.Match.Animals;
using Game.Metagame;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Screens.Characters;
using Game.Screens.Navigation;

namespace Game.Screens.Rankings;

/// <summary>Ranks the players of the world, of the player's country and among friends, by their total trophies or by those of one animal, and the clans.</summary>
[Screen]
public sealed partial class RankingScreenViewController : MenuController<RankingScreenView>
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial AssetDatabase Assets { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }

    private Reaction<RankingQuestion>? _question;

    [Bind] public RankingBoard Board { get; } = new();

    /// <summary>The animals by whose trophies players can be ranked. The first entry stands for the total.</summary>
    [Bind] public partial IReadOnlyList<RankingAnimal> Animals { get; private set; } = [];

    [Bind] public bool ShowsAnimals => !Board.RanksClans;

    protected override void Present()
    {
        base.Present();
        PlayerPreferences.SetHasSeenLeaderBoards();
        Analytics.StartInteraction();
        this.ReportShow();
        var inventory = Caches.InventoryCache;
        Animals =
        [
            new RankingAnimal(Board, null),
            .. inventory.SortedCharacterObjects(Assets.Load<CharactersConfigObject>("CharactersConfigData")!.CharacterObjects, static animal => animal.Key, "", selectedFirst: true, foundCharactersFirst: true)
                .Where(animal => inventory.IsCharEnabled(animal.Key)).Select(animal => new RankingAnimal(Board, new ShownCharacter(animal.Key))),
        ];
        _question = new Reaction<RankingQuestion>(ViewInstance, () => Board.Question, _ =>
        {
            ViewInstance.Stretch(ShowsAnimals);
            Board.Load().Forget();
        });
    }

    protected override void Dismiss()
    {
        _question?.Dispose();
        this.ReportExit();
        Analytics.StopInteraction();
        base.Dismiss();
    }

    [Handler] private void Choose(RankingAnimal animal) => Board.Character = animal.Id;

    [Sample] private static void Sample(PlayerAccount account) => RankingSamples.Furnish(account);
}

public sealed partial class RankingScreenView : MenuView
{
    private const float Margin = 40;

    /// <summary>Width of the list of animals, in design units.</summary>
    private const float PaddingRankingWithCharacters = 515;

    [Part] private RectTransform _table = null!;

    /// <summary>Gives the table the whole width for clans, which have no list of animals.</summary>
    internal void Stretch(bool hasAnimals) => _table.OffsetMin = _table.OffsetMin with { X = hasAnimals ? Margin + PaddingRankingWithCharacters : Margin };
}

/// <summary>An animal by whose trophies players are ranked.</summary>
/// <param name="animal">Null for the total of all animals.</param>
public sealed partial class RankingAnimal(RankingBoard board, ShownCharacter? animal)
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }

    public string Id => animal?.Id ?? "";

    [Bind] public CharacterObject? Character => animal?.Character;
    [Bind] public bool IsAll => animal == null;

    /// <summary>Whether the player does not have the animal.</summary>
    [Bind] public bool IsMissing => animal is { IsOwned: false };

    [Bind] public bool IsChosen => board.Character == Id;
    [Bind] public int Trophies => animal == null ? Caches.PlayerCache.Trophies : animal.IsOwned ? animal.Trophies : -1;
}
