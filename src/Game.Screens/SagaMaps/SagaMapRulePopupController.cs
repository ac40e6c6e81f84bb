using Engine.Ui;
using Game.Account;
using Game.Account.SagaMaps;
using Game.Metagame;
using Game.Platform.Preferences;
using Game.Platform.Texts;
using Game.Screens.Navigation;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.SagaMaps;

/// <summary>Explains the saga map on several pages.</summary>
[Screen("SagaMapRulesPopup")]
public sealed partial class SagaMapRulePopupController : PopupController<SagaMapRulesView>
{
    private static readonly string[] Keys = ["welcome", "complete", "win", "one_at_a_time"];

    [Dependency] private partial MetagameCacheCollection Caches { get; }

    [Bind] public partial int Page { get; set; }

    /// <summary>The pages. The last one explains how to choose a level, and is left out where all levels count at once.</summary>
    [Bind] public IReadOnlyList<SagaMapRule> Pages => field ??= [.. Keys.Take(Caches.SagaMapCache.Map is { IsModeSelectOneLevel: true } ? Keys.Length : Keys.Length - 1).Select((key, i) => new SagaMapRule(this, i, key))];

    [Bind] public SagaMapRule Current => Pages[Page];
    [Bind] public Reward? TopReward => Caches.SagaMapCache.Map?.TopReward;
    [Bind] public bool HasPrevious => Page > 0;
    [Bind] public PrimaryButtonType PreviousType => HasPrevious ? PrimaryButtonType.Blue : PrimaryButtonType.DisabledFadedBlue;
    [Bind] public PrimaryButtonType NextType => IsLast ? PrimaryButtonType.Yellow : PrimaryButtonType.Blue;
    [Bind, TextKey] public string NextKey => IsLast ? "got_it" : "next_page";

    private bool IsLast => Page == Pages.Count - 1;

    protected override void Dismiss()
    {
        Caches.SagaMapCache.SetCurrentRulesPopupShown();
        base.Dismiss();
    }

    [Handler]
    private void NextPage()
    {
        if (IsLast)
            Close();
        else
            Page++;
    }

    [Handler] private void PreviousPage() => Page = Math.Max(0, Page - 1);

    [Sample] private static void Sample(PlayerAccount account) => SagaMapSamples.Furnish(account);
}

/// <summary>The popup with the text, its picture and the dots for the pages.</summary>
public sealed partial class SagaMapRulesView : PopupView;

/// <summary>A page of the explanation.</summary>
public sealed partial class SagaMapRule(SagaMapRulePopupController popup, int number, string key)
{
    [Bind] public string Title => Localize($"saga_map_intro_popup_{key}");
    [Bind] public string Text => Localize($"saga_map_intro_popup_{key}_description");
    [Bind] public bool IsShown => popup.Page == number;

    /// <summary>Whether the page shows the picture of the welcome. Each page has a picture of its own.</summary>
    [Bind] public bool IsWelcome => number == 0;
    [Bind] public bool IsComplete => number == 1;
    [Bind] public bool IsWin => number == 2;
    [Bind] public bool IsOneAtATime => number == 3;
}
