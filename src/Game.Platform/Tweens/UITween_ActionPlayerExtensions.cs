namespace Game.Platform.Tweens;

public static class UITween_ActionPlayerExtensions
{
    /// <summary>Starts every animation of an element that may have none.</summary>
    public static void PlayActionsSafe(this UITween_ActionPlayer? i)
    {
        if (i.Exists())
            i.PlayActions();
    }
}
