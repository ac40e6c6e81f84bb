/*
 * Places its element across the parent from the shared clock each frame, without stored progress,
 * so shines with equal timings run in step.
 */
using Engine.Ui;

namespace Game.Screens.Buttons;

/// <summary>A streak of light that runs over an element from time to time.</summary>
public sealed partial class Shine : UiBehaviour
{
    [Field] private float _duration = 0.7f;
    [Field] private float _pause = 3;

    public Color Color
    {
        set
        {
            if (GetComponent<Image>() is { } image)
                image.Color = value;
        }
    }

    protected override void Update()
    {
        if (RectTransform.Parent is not RectTransform room)
            return;

        var reach = room.Size.X / 2 + RectTransform.Size.X;
        // With 0.7 and 3, 0.35 seconds into a cycle gives 0.5, the middle; from 0.7 to 3.7 the cap
        // of 1 parks the streak at the far end.
        var progress = Math.Min((float)(Runtime.Current.Time.UnscaledNow % (_duration + _pause)) / _duration, 1);
        RectTransform.AnchoredPosition = RectTransform.AnchoredPosition with { X = -reach + progress * reach * 2 };
    }
}
