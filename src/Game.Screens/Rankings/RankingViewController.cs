using Engine.Ui;
using Game.Account;
using Game.Metagame;
using Game.Platform.Preferences;
using Game.Screens.Characters;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Rankings;

/// <summary>The rankings as a tab of the player's progress. The screen around it sets the animal.</summary>
[Screen]
public sealed partial class RankingViewController : TabViewController<RankingView>
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    private Reaction<RankingQuestion>? _question;

    /// <summary>The animal from whose progress the player last came to the rankings.</summary>
    private string? _origin;

    [Bind] public RankingBoard Board { get; } = new() { KeepsAnswers = true };

    /// <summary>The animal by whose trophies players are ranked. For the total number of trophies, its id is empty.</summary>
    [Bind] public partial ShownCharacter Animal { get; private set; } = new("");

    [Bind] public bool IsAboutAnimal => !Board.RanksClans && Animal.Id.Length > 0;
    [Bind] public bool IsAboutPlayer => !Board.RanksClans && !IsAboutAnimal;
    [Bind] public bool IsAboutClan => Board is { RanksClans: true, Own: not null };

    /// <summary>Whether to show the player, the animal or the player's clan beside the table.</summary>
    [Bind] public bool HasSubject => !Board.RanksClans || IsAboutClan;

    /// <summary>The animal's rank.</summary>
    [Bind] public int Rank => Caches.Account.Config.TrophyRoadConfig.GetCharacterRank(Animal.Trophies);

    [Bind] public int League => Caches.PlayerCache.League;
    [Bind] public string LeagueName => Localize("league_n", League);

    /// <summary>
    /// Shows the ranking of an animal, beginning with the friends. A player who comes back finds the last ranking again, unless another animal
    /// was opened meanwhile.
    /// </summary>
    internal void ComeFrom(string charId)
    {
        if (_origin == null)
            Board.Tabs.Selected = Caches.FriendsCache.FriendsList.Count > 0 ? RankingScreenTabType.Friends : RankingScreenTabType.Local;
        if (_origin != charId)
            (_origin, Board.Character) = (charId, charId);
    }

    protected override void Present()
    {
        base.Present();
        PlayerPreferences.SetHasSeenLeaderBoards();
        _question = new Reaction<RankingQuestion>(ViewInstance, () => Board.Question, _ =>
        {
            if (Animal.Id != Board.Character)
                Animal = new ShownCharacter(Board.Character);

            ViewInstance.Stretch(hasAnimals: !Board.RanksClans);
            Board.Load().Forget();
        });
    }

    protected override void Dismiss()
    {
        _question?.Dispose();
        base.Dismiss();
    }

    protected override void UpdateView()
    {
    }

    [Sample] private static void Sample(PlayerAccount account) => RankingSamples.Furnish(account);
}

public sealed partial class RankingView : TabView
{
    private const float Margin = 24;

    /// <summary>Height of the list of animals at the bottom, in design units.</summary>
    private const float HeightOfAnimals = 190;

    [Part] private RectTransform _table = null!;

    /// <summary>Gives the table the whole height for clans, which have no list of animals.</summary>
    internal void Stretch(bool hasAnimals) => _table.OffsetMin = _table.OffsetMin with { Y = hasAnimals ? Margin + HeightOfAnimals : Margin };
}
