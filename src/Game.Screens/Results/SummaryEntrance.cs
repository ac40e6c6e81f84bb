using System.Numerics;
using Engine.Ui;

namespace Game.Screens.Results;

/// <summary>Animates the sections of a summary as they appear.</summary>
internal static class SummaryEntrance
{
    private const float Seconds = 0.35f;
    private const float From = 0.8f;

    public static void Enter(this CanvasGroup section)
    {
        section.TweenFade(1, Seconds / 2);
        section.Transform.LocalScale = new Vector3(From);
        ((RectTransform)section.Transform).TweenScale(1, Seconds).Ease(Ease.OutBack).For(section);
    }
}
