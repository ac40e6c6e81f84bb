using System.Diagnostics.CodeAnalysis;
using Engine.Ui;
using Game.Match.Animals;
using Game.Match.Configuration;
using Game.Match.Rulesets;
using Game.Match.Simulation;
using Game.Match.WorldHud;

namespace Game.Screens.Hud;

/// <summary>Shows the news of the match, one line at a time. News with a lower priority than the shown line are dropped.</summary>
public sealed partial class AnnouncementsView : UiBehaviour
{
    [Dependency] private partial GameCore? Core { get; }

    [Field] private AnnouncementItemView _itemTemplate = null!;
    [Field] private Sprite _topPredatorMarker = null!;
    [Field] private Sprite _notAllowedMarker = null!;
    [Field] private Sprite _starMarker = null!;

    private readonly List<AnnouncementItemView> _itemViewPool = [];
    private AnnouncementItemFactory? _factory;
    private bool _isEnabled = true;

    /// <summary>The last shown line, even after it has faded out.</summary>
    public AnnouncementItemView? CurrentAnnouncement { get; private set; }

    private AnnouncementItemFactory Factory
    {
        get
        {
            var config = GameCore.Config;
            return _factory ??= new AnnouncementItemFactory(
                config.Find<CharactersConfigObject>()!, config.SkillsConfig, config.Find<ColorsConfigObject>()!, _topPredatorMarker, _notAllowedMarker, _starMarker);
        }
    }

    /// <summary>Whether a line is shown now.</summary>
    [MemberNotNullWhen(true, nameof(CurrentAnnouncement))]
    public bool IsTelling => CurrentAnnouncement.Exists() && CurrentAnnouncement.IsActive();

    /// <summary>Whether news of this priority would be shown now.</summary>
    public bool HasPlaceFor(int priority) => _isEnabled && IsActiveAndEnabled && !(IsTelling && priority >= CurrentAnnouncement.Item.Priority);

    /// <summary>Shows a message, which may contain pictures. Returns false if it was dropped.</summary>
    /// <param name="priority">A smaller number than that of the shown line replaces it.</param>
    public bool ShowMessage(int priority, string message, float duration, bool isToast = false)
    {
        if (!HasPlaceFor(priority))
            return false;

        if (IsTelling)
            CurrentAnnouncement.Hide();

        CurrentAnnouncement = Take();
        CurrentAnnouncement.SceneObject.SetActive(true);
        CurrentAnnouncement.Setup(Factory.CreateAnnouncementItem(priority, message, duration), isToast);
        StartRoutine(ReturnLater(CurrentAnnouncement));
        return true;
    }

    /// <summary>Changes the text of an item while it is shown. That does not prolong it.</summary>
    public void Correct(AnnouncementItem item, string message)
    {
        if (CurrentAnnouncement.Exists() && CurrentAnnouncement.Item == item && CurrentAnnouncement.IsActive())
            CurrentAnnouncement.Chunks = Factory.CreateAnnouncementItem(item.Priority, message, item.Duration).Chunks;
    }

    public bool ShowToastMessage(int priority, string message, float duration) => ShowMessage(priority, message, duration, isToast: true);

    /// <summary>Shows a localized message, unless the rules of the game mode suppress it.</summary>
    public bool ShowLocalizedMessage(int priority, string localizationKey, float duration, bool isToast, params object[] localizationParams)
    {
        var rules = Core.Exists() && GameCore.Enabled ? Core.CurrentRuleset.RulesCollection?.GetRulesComponent<ToastRules>() : null;
        return !(rules.Exists() && rules.ShouldSuppress(localizationKey))
            && ShowMessage(priority, Localize(localizationKey, localizationParams), duration, isToast);
    }

    /// <inheritdoc cref="AnnouncementItemFactory.GetStylizedName"/>
    public string GetStylizedName(string name, string character, bool isApex, PlayerMatchStatus status) => Factory.GetStylizedName(name, character, isApex, status);

    public void Enable() => _isEnabled = true;

    public void Disable()
    {
        _isEnabled = false;
        if (CurrentAnnouncement.Exists())
            CurrentAnnouncement.Hide();
    }

    private AnnouncementItemView Take()
    {
        if (_itemViewPool.Count == 0)
            return _itemTemplate.SceneObject.Instantiate(SceneObject).GetComponent<AnnouncementItemView>()!;

        var view = _itemViewPool[0];
        _itemViewPool.RemoveAt(0);
        return view;
    }

    private IEnumerator<Wait> ReturnLater(AnnouncementItemView view)
    {
        yield return Engine.Wait.Seconds(view.GetDurationInSeconds());
        view.SceneObject.SetActive(false);
        _itemViewPool.Add(view);
    }
}
