using System.Globalization;
using Engine.Ui;

namespace Game.LiveOps.Pages;

/// <summary>Adds countdown texts to a page. End times without a time zone are in UTC.</summary>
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
