namespace Game.Platform.Tweens;

public static class UITween_ActionPlayerExtensions
{
    /// <summary>Starts all animations of an element. Does nothing if there is none.</summary>
    public static void PlayActionsSafe(this UITween_ActionPlayer? i)
    {
        if (i.Exists())
            i.PlayActions();
    }
}
