using Engine.Ui;
using Game.Metagame.Events;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Events;

/// <summary>The look of a group of live events, or of the events about one topic.</summary>
public sealed partial class LiveOpsEventLook
{
    /// <summary>The event's own icon. Without it, events show the icon of their group, or the animal that they are about.</summary>
    [Field] public Sprite? Icon { get; set; }

    /// <summary>A frame around the icon. Few events have one.</summary>
    [Field] public Sprite? Frame { get; set; }

    [Field] public PanelLook? Background { get; set; }
    [Field] public Color Color { get; set; }

    /// <summary>Scale of the icon.</summary>
    [Field] public float Scale { get; set; } = 1;
}

/// <summary>The look of a placement in a ranking.</summary>
public sealed partial class LiveEventRankLook
{
    /// <summary>The badge of the placement; none for players without a rank.</summary>
    [Field] public Sprite? Badge { get; set; }

    [Field] public Color TextColor { get; set; } = Color.White;

    /// <summary>The look of its row in the ranking.</summary>
    [Field] public PanelLook? Row { get; set; }
}

/// <summary>The looks of live events, their ranks and their currencies.</summary>
public sealed partial class LiveOpsEventsAssetsConfig : DataAsset
{
    private const string Currency = "currency_event_";

    [Dependency] private partial RewardPictures Pictures { get; }

    /// <summary>The looks by the group of an event, such as "char", or by the group with its arguments, such as "mode_solo".</summary>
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

    /// <summary>The icon of a second topic of the event; most events have none.</summary>
    public Sprite? GetExtraEventIcon(Event evt) => evt.ExtraGroup.Length == 0 ? null : EventIcon(evt.ExtraGroup.ToLowerInvariant());

    public Sprite? EventIconFrame(Event evt) => Find(evt, withArguments: false)?.Frame;

    public PanelLook? EventBackground(Event evt)
    {
        var own = Find(evt, evt.Group == EventGroup.Mode)?.Background;
        return own.Exists() ? own : _default.Background;
    }

    public Color EventColor(Event evt) => Find(evt, evt.Group == EventGroup.Mode)?.Color is { A: > 0 } color ? color : _default.Color;

    public float EventIconScale(Event evt) => Find(evt, withArguments: false)?.Scale ?? 1;

    /// <summary>The look of a placement. Players without a rank have a plain one.</summary>
    public LiveEventRankLook RankLook(int placement) => _ranks.GetValueOrDefault((LiveEventRank)placement, _defaultRank);

    public Sprite? CurrencyIcon(string currencyId)
    {
        var own = Pictures.Find(Currency + currencyId);
        if (!own.Exists())
            own = Pictures.Find(currencyId);

        return own.Exists() ? own : _defaultCurrency;
    }

    /// <summary>The key of an event's look: "char", or with its arguments "char_fox_ice".</summary>
    public static string GetKey(Event evt, bool withArguments)
    {
        var group = evt.Group.ToString();
        return (withArguments && evt.GroupArguments.Count > 0 ? $"{group}_{string.Join('_', evt.GroupArguments)}" : group).ToLowerInvariant();
    }

    private Sprite? FindIcon(string key) => _looks.TryGetValue(key, out var look) ? look.Icon : null;

    private LiveOpsEventLook? Find(Event evt, bool withArguments) =>
        withArguments && _looks.TryGetValue(GetKey(evt, withArguments: true), out var own) ? own : _looks.GetValueOrDefault(GetKey(evt, withArguments: false));
}
