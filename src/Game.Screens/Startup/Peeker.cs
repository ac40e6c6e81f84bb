using Engine.Ui;

namespace Game.Screens.Startup;

/// <summary>An animal in the bushes. It looks out as soon as there is a picture of it, for which nobody waits: the first start of all still has to sculpt it.</summary>
public sealed partial class Peeker : UiBehaviour
{
    private const float SecondsToRise = 0.35f;

    /// <summary>Of its own height.</summary>
    private const float HiddenPart = 0.7f;

    protected override void Awake()
    {
        var image = GetComponent<Image>()!;
        var picture = image.Sprite;

        // Programs without a screen have no pictures.
        if (!picture.Exists())
            return;

        if (picture.IsAtHand)
        {
            picture.Prepare();
            return;
        }

        image.Enabled = false;
        LookOut(image).Forget();
    }

    private async Task LookOut(Image image)
    {
        // All cores have their part in the first picture of the program.
        await GameTask.NextFrame();
        var drawing = image.Sprite!.Prepare();
        await GameTask.Until(() => drawing.IsCompleted);
        // One after the other, as the last part of the work holds up the frame.
        await GameTask.Breathe();
        if (!image.Exists())
            return;

        _ = image.Sprite.Texture;
        image.Enabled = true;
        var place = RectTransform.AnchoredPosition;
        RectTransform.AnchoredPosition = place with { Y = place.Y - RectTransform.Rect.Height * HiddenPart };
        RectTransform.TweenAnchoredMove(place, SecondsToRise).Ease(Ease.OutBack).For(this);
    }
}
