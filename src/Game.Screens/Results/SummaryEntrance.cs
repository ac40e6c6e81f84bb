using System.Numerics;
using Engine.Ui;

namespace Game.Screens.Results;

/// <summary>Animates the sections of a summary as they appear.</summary>
internal static class SummaryEntrance
{
    private const float Seconds = 0.35f;
    private const float From = 0.8f;

    /// <summary>Hides a section until it enters. Players may still tap where the weapons were, and must not press a button that they do not see.</summary>
    public static void Hide(this CanvasGroup section) => (section.Alpha, section.BlocksRaycasts) = (0, false);

    public static void Enter(this CanvasGroup section)
    {
        section.BlocksRaycasts = true;
        section.TweenFade(1, Seconds / 2);
        section.Transform.LocalScale = new Vector3(From);
        ((RectTransform)section.Transform).TweenScale(1, Seconds).Ease(Ease.OutBack).For(section);
    }
}
