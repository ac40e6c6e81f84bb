using Engine.Ui;
using Game.Account;
using Game.Account.Collections;
using Game.Account.Routes;
using Game.Metagame;
using Game.Metagame.Collections;
using Game.Platform.Clock;
using Game.Platform.Preferences;
using Game.Screens.Navigation;
using Game.Screens.Rewards;
using Game.Screens.StatusBar;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Collections;

/// <summary>
/// The player's album of cards: a book with a page about the whole album, and two for each chapter. Complete chapters bring rewards.
/// </summary>
[Screen, ShowsWallet]
public sealed partial class LiveOpsCollectionsViewController : MenuController<LiveOpsCollectionsView>
{
    /// <summary>The index that the server uses for the milestone of the whole album.</summary>
    private const int AlbumMilestoneIndex = 1;

    private readonly CollectionReports _reports = new();

    /// <summary>Milestones whose reward the server has refused. They are tried again when the album is next opened.</summary>
    private readonly HashSet<AlbumMilestone> _refused = [];

    private readonly IDisposable _pictures;
    private Reaction<bool>? _end;
    private Reaction<AlbumMilestone?>? _milestones;
    private bool _isCelebrating;
    private bool _isRenewing;

    public LiveOpsCollectionsViewController() => _pictures = Painter.Keep();

    [Dependency] private partial MetagameLiveOpsCollectionsClient Client { get; }
    [Dependency] private partial MetagameCollectionsCache Cache { get; }
    [Dependency] private partial SafeClock Clock { get; }
    [Dependency] private partial AlbumPainter Painter { get; }
    [Dependency] private partial RewardPresentation Presentation { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial Screens Screens { get; }

    /// <summary>The chapter at which the book opens; 0 for its first page.</summary>
    public int Chapter { get; set; }

    [Bind] public partial IReadOnlyList<AlbumMark> Marks { get; private set; } = [];
    [Bind] public TimeSpan EndsIn => Clock.Until(EndsAt);
    [Bind] public Reward? Reward => Album?.Achievement?.Reward;
    [Bind] public bool IsComplete => Progress.IsComplete;
    [Bind] public int Owned => Progress.TotalOfStuckCards;
    [Bind] public int Total => Progress.TotalOfCards;

    private Album? Album => Cache.ActivePlayerAlbum;
    private long EndsAt => Album?.Scheduling?.EndDate?.Seconds ?? 0;
    private CollectionsProgressData Progress => Album?.GetProgress() ?? default;
    private AlbumMark? Open => Marks.FirstOrDefault(static mark => mark.IsOpen);

    protected override void Present()
    {
        base.Present();
        Fill(Chapter);
        this.ReportShow();
    }

    protected override void AfterEnter()
    {
        base.AfterEnter();
        _end ??= new Reaction<bool>(ViewInstance, () => EndsAt <= Clock.Now(), isOver => (isOver ? Renew() : Task.CompletedTask).Forget());
        _milestones ??= new Reaction<AlbumMilestone?>(ViewInstance, FindMilestone, milestone => (milestone != null ? Celebrate() : Task.CompletedTask).Forget());
        if (PlayerPreferences.FirstTimeOpeningCollections)
            Explain();
    }

    protected override void Dismiss()
    {
        this.ReportExit();
        base.Dismiss();
    }

    public override void Destroy()
    {
        _end?.Dispose();
        _milestones?.Dispose();
        _pictures.Dispose();
        base.Destroy();
    }

    private void Fill(int chapter = 0)
    {
        Marks = [.. Enumerable.Range(0, 1 + (Album?.Chapters.Count ?? 0)).Select(static number => new AlbumMark(new AlbumPage(number)))];
        var open = Marks[Math.Clamp(chapter, 0, Marks.Count - 1)];
        open.IsOpen = true;
        ViewInstance.Album.Show(open.Page);
        foreach (var set in Marks.SelectMany(static mark => mark.Page.Sets))
            Painter.Prepare(set);
    }

    [Handler] private void Turn(AlbumMark mark) => TurnTo(mark).Forget();

    private async Task TurnTo(AlbumMark mark)
    {
        if (ViewInstance.Album.IsTurning || _isCelebrating || Open is not { } open || mark == open)
            return;

        (open.IsOpen, mark.IsOpen) = (false, true);
        if (mark.Page.IsChapter)
            _reports.EnterChapter(mark.Page.Number);

        await ViewInstance.Album.Turn(mark.Page, isBack: mark.Page.Number < open.Page.Number);
        var news = PlayerPreferences.GetCollectionAlbumNews();
        if (news.Remove(mark.Page.Number))
            PlayerPreferences.SetCollectionAlbumNews(news);
    }

    [Handler] private void Explain() => Screens.Open<LiveOpsCollectionsRulesPopupViewController>().Forget();

    /// <summary>A completed milestone with an unclaimed reward: the open chapter, or else the whole album.</summary>
    private AlbumMilestone? FindMilestone()
    {
        if (Album is not { } album)
            return null;

        AlbumMilestone? whole = album.Achievement?.CanBeClaimed() == true ? new(album.Id, MilestoneType.Album, AlbumMilestoneIndex) : null;
        AlbumMilestone? part = Open is { Page.Number: var number } && album.GetChapter(number) is { } chapter && chapter.Achievement?.CanBeClaimed() == true ? new(album.Id, MilestoneType.Chapter, chapter.Index) : null;
        return part != null && !_refused.Contains(part) ? part : whole != null && !_refused.Contains(whole) ? whole : null;
    }

    /// <summary>Celebrates and claims one milestone after the other.</summary>
    private async Task Celebrate()
    {
        if (_isCelebrating)
            return;

        _isCelebrating = true;
        try
        {
            await GameTask.Until(() => !ViewInstance.Exists() || !ViewInstance.Album.IsTurning);
            while (ViewInstance.Exists() && FindMilestone() is { } milestone)
            {
                await Present<LiveOpsCollectionsCelebrationViewController>(milestone);
                if (!ViewInstance.Exists() || !await Claim(milestone))
                    return;
            }
        }
        finally
        {
            _isCelebrating = false;
        }
    }

    /// <returns>False if no further milestone should be claimed now.</returns>
    private async Task<bool> Claim(AlbumMilestone milestone)
    {
        try
        {
            await Presentation.Show(await Client.GetRewardForCompletedMilestone(milestone.AlbumId, milestone.Index, milestone.Type), "liveops_collections_chapter");
            return true;
        }
        catch (RequestException refusal)
        {
            // The reward was claimed elsewhere, or sent to the inbox because the album has ended.
            if (!ViewInstance.Exists() || FindMilestone() != milestone)
                return false;

            _refused.Add(milestone);
            _reports.FailToCollect(milestone, refusal);
            await Screens.Tell("error", LiveopsCollectionsLocalizer.LocalizeFailedToCollectMilestoneRewardErrorMessage(milestone.Type));
            return false;
        }
    }

    /// <summary>Loads the next album when the present one ends while it is open.</summary>
    private async Task Renew()
    {
        if (_isRenewing)
            return;

        _isRenewing = true;
        var last = Album?.Id;
        var isOwed = Album is { } ended && ended.Chapters.Select(static chapter => chapter.Achievement).Append(ended.Achievement).Any(static achievement => achievement.CanBeClaimed());
        try
        {
            await Client.GetPlayerAlbums();
        }
        catch (RequestException refusal)
        {
            _reports.FailToGetAlbums(refusal);
        }
        catch (OperationCanceledException)
        {
            // The connection is lost, and the next visit requests the albums again.
        }
        finally
        {
            _isRenewing = false;
        }

        await GameTask.Until(() => !_isCelebrating && (!ViewInstance.Exists() || !ViewInstance.Album.IsTurning));
        if (!ViewInstance.Exists())
            return;

        Wireframe.ShowMessage(isOwed ? "collections_album_over" : "collections_album_ended", ToastMessageType.Confirmation);
        if (Album is { } album && album.Id != last && EndsAt > Clock.Now())
            Fill();
        else
            Close();
    }

    [Sample] private static void Sample(PlayerAccount account) => CollectionSamples.Furnish(account);
}

/// <summary>A part of an album that brings a reward once it is complete.</summary>
/// <param name="Index">The number of the chapter; 1 for the album.</param>
public sealed record AlbumMilestone(long AlbumId, MilestoneType Type, int Index);

/// <summary>The view of the album, on its table.</summary>
public sealed partial class LiveOpsCollectionsView : MenuView
{
    [Part] public LiveOpsCollectionsAlbumView Album { get; private set; } = null!;
}
