using Engine.Ui;
using Game.Metagame.Events;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Events;

/// <summary>How the live events of one group look, or those about one thing.</summary>
public sealed partial class LiveOpsEventLook
{
    /// <summary>Without one, events show that of their group, or the animal that they are about.</summary>
    [Field] public Sprite? Icon { get; set; }

    /// <summary>Around the icon; few have one.</summary>
    [Field] public Sprite? Frame { get; set; }

    [Field] public PanelLook? Background { get; set; }
    [Field] public Color Color { get; set; }

    /// <summary>How large the icon is among others.</summary>
    [Field] public float Scale { get; set; } = 1;
}

/// <summary>How a placement in a ranking looks.</summary>
public sealed partial class LiveEventRankLook
{
    /// <summary>None for who has no rank.</summary>
    [Field] public Sprite? Badge { get; set; }

    [Field] public Color TextColor { get; set; } = Color.White;

    /// <summary>The row of a ranking.</summary>
    [Field] public PanelLook? Row { get; set; }
}

/// <summary>Knows how live events, their ranks and their currencies look.</summary>
public sealed partial class LiveOpsEventsAssetsConfig : DataAsset
{
    private const string Currency = "currency_event_";

    [Dependency] private partial RewardPictures Pictures { get; }

    /// <summary>By the group of an event, as "char", or by that with its arguments, as "mode_solo".</summary>
    [Field] private Dictionary<string, LiveOpsEventLook> _looks = [];

    [Field] private Dictionary<LiveEventRank, LiveEventRankLook> _ranks = [];
    [Field] private LiveOpsEventLook _default = new();
    [Field] private LiveEventRankLook _defaultRank = new();
    [Field] private Sprite? _defaultCurrency;

    public Sprite? EventIcon(Event evt)
    {
        var own = FindIcon(GetKey(evt, withArguments: true));
        if (own.Exists())
            return own;

        var animal = evt.Group is EventGroup.Char or EventGroup.GoldenNixChar && evt.GroupArguments.Count > 0 ? Pictures.FindFace(evt.GroupArguments[0]) : null;
        return animal.Exists() ? animal : EventIcon(GetKey(evt, withArguments: false));
    }

    public Sprite? EventIcon(string key)
    {
        var icon = FindIcon(key);
        return icon.Exists() ? icon : _default.Icon;
    }

    /// <summary>What the event is about, too; none of most.</summary>
    public Sprite? GetExtraEventIcon(Event evt) => evt.ExtraGroup.Length == 0 ? null : EventIcon(evt.ExtraGroup.ToLowerInvariant());

    public Sprite? EventIconFrame(Event evt) => Find(evt, withArguments: false)?.Frame;

    public PanelLook? EventBackground(Event evt)
    {
        var own = Find(evt, evt.Group == EventGroup.Mode)?.Background;
        return own.Exists() ? own : _default.Background;
    }

    public Color EventColor(Event evt) => Find(evt, evt.Group == EventGroup.Mode)?.Color is { A: > 0 } color ? color : _default.Color;

    public float EventIconScale(Event evt) => Find(evt, withArguments: false)?.Scale ?? 1;

    /// <summary>How a placement looks; who has no rank looks plain.</summary>
    public LiveEventRankLook RankLook(int placement) => _ranks.GetValueOrDefault((LiveEventRank)placement, _defaultRank);

    public Sprite? CurrencyIcon(string currencyId)
    {
        var own = Pictures.Find(Currency + currencyId);
        if (!own.Exists())
            own = Pictures.Find(currencyId);

        return own.Exists() ? own : _defaultCurrency;
    }

    /// <summary>Names the look of an event: "char", or "char_fox_ice" with what it is about.</summary>
    public static string GetKey(Event evt, bool withArguments)
    {
        var group = evt.Group.ToString();
        return (withArguments && evt.GroupArguments.Count > 0 ? $"{group}_{string.Join('_', evt.GroupArguments)}" : group).ToLowerInvariant();
    }

    private Sprite? FindIcon(string key) => _looks.TryGetValue(key, out var look) ? look.Icon : null;

    private LiveOpsEventLook? Find(Event evt, bool withArguments) =>
        withArguments && _looks.TryGetValue(GetKey(evt, withArguments: true), out var own) ? own : _looks.GetValueOrDefault(GetKey(evt, withArguments: false));
}
