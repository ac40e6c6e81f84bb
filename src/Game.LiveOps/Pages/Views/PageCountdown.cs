using System.Globalization;
using Engine.Ui;

namespace Game.LiveOps.Pages;

/// <summary>Adds texts that count down to the moment which a page names. Without a time zone it means UTC.</summary>
internal static class PageCountdown
{
    public static void Add(TimerConfig config, RectTransform target, PageText texts)
    {
        var child = RectTransform.Create("timer", target);
        child.Stretch();
        if (!DateTime.TryParse(config.EndDateTime, CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal, out var deadline) || deadline == DateTime.MinValue)
            return;

        texts.Add(child.SceneObject, config);
        child.AddComponent<Popups.Timer>().Initialize(deadline);
    }
}
