using Engine.Ui;
using Game.Metagame;
using Game.Metagame.Events;
using Game.Platform.Texts;
using Game.Screens.StatusBar;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Events;

/// <summary>The icon of a live event: <c>&lt;LiveOpsEventIcon event="{Event}"/&gt;</c>.</summary>
public sealed partial class LiveOpsEventIcon : UiBehaviour
{
    [Dependency] private partial LiveOpsEventsAssetsConfig Looks { get; }

    [Bind] public partial Event? Event { get; set; }

    [Bind] public Sprite? Icon => Event == null ? null : Looks.EventIcon(Event);
    [Bind] public Sprite? Frame => Event == null ? null : Looks.EventIconFrame(Event);
    [Bind] public Sprite? Extra => Event == null ? null : Looks.GetExtraEventIcon(Event);
    [Bind] public Color Color => Event == null ? Color.White : Looks.EventColor(Event);
    [Bind] public System.Numerics.Vector3 Scale => new(Event == null ? 1 : Looks.EventIconScale(Event));
}

/// <summary>
/// The amount of an event currency, and the time until it expires:
/// <c>&lt;EventCurrencyWidget/&gt;</c>, or <c>currency="tickets"</c> for a certain one.
/// </summary>
public sealed partial class EventCurrencyWidget : UiBehaviour
{
    [Dependency] private partial LiveOpsEventsAssetsConfig Looks { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial WalletController Wallet { get; }

    /// <summary>The name of the currency; empty for that of the season.</summary>
    [Bind] public partial string Currency { get; set; } = "";

    [Bind] public bool IsActive => Active != null;
    [Bind] public Sprite? Icon => Looks.CurrencyIcon(Active?.Name ?? Currency);
    [Bind] public int Amount => Active is { } active ? Wallet.GetEventCurrency(active.Name) : 0;

    [Bind] public string TimeLeft => Active is { } active ? Caches.LiveOpsEventsCache.FormattedCurrencyRemainingTime(active) : "";

    [Part] public CurrencyView Counter { get; private set; } = null!;

    private SeasonalCurrency? Active => Currency.Length == 0 ? Caches.LiveOpsEventsCache.ActiveCurrency : Caches.LiveOpsEventsCache.ActiveCurrencies.FirstOrDefault(known => known.Name == Currency);

    [Handler]
    private void Explain()
    {
        if (Active is { } currency)
            TooltipView.Explain(RectTransform, EventTexts.GetCurrencyLocalizedName(currency.Name), $"{Localize("event_tickets_tip")}\n{Localize("expires_in")} {TimeLeft}", AnchorType.Bottom);
    }
}

/// <summary>The energy for matches of the special event, or the time until there is more: <c>&lt;EventEnergyWidget/&gt;</c>.</summary>
public sealed partial class EventEnergyWidget : UiBehaviour
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial WalletController Wallet { get; }

    [Part] public CurrencyView Counter { get; private set; } = null!;

    /// <summary>Whether the widget is fully visible. It fades where the event is not the topic of the screen.</summary>
    [Bind] public partial bool IsActive { get; set; } = true;

    [Bind] public float Opacity => IsActive ? 1 : 0.7f;
    [Bind] public bool IsWaiting => !Caches.PlayerCache.HasEnoughEnergyToEvent && Caches.PlayerCache.EventEnergyRefillTime > 0;
    [Bind] public int Amount => Wallet.Energy;
    [Bind] public string TimeLeft => IsWaiting ? TimeTexts.PrettyStringFromSeconds(Caches.PlayerCache.EventEnergyRefillTime) : "";
}

/// <summary>A task that brings points.</summary>
public sealed partial record EventTaskRow(EventTask Task, bool IsDark)
{
    [Dependency] private static partial EventTasksIconsConfig Icons { get; }

    [Bind] public Sprite? Icon => Icons.GetEventTaskIcon(Task);
    [Bind] public string Description => Task.LocalizedDescription();
    [Bind] public string Points => Task.LocalizedPoints();
}

/// <summary>Lists the tasks that bring points in an event: <c>&lt;EventPointsView tasks="{Event.Tasks}"/&gt;</c>.</summary>
public sealed partial class EventPointsView : UiBehaviour
{
    /// <summary>Height of a row, in design units.</summary>
    internal const int TaskViewHeight = 88;

    [Bind] public partial IReadOnlyList<EventTask> Tasks { get; set; } = [];

    [Bind] public float Height => Tasks.Count * TaskViewHeight;
    [Bind] public IReadOnlyList<EventTaskRow> Rows => [.. Tasks.Select(static (task, index) => new EventTaskRow(task, index % 2 == 0))];
}
