using Engine.Ui;

namespace Game.Screens.Pages;

/// <summary>A picture with the width that its page wants, and the height that follows from it. It may be animated.</summary>
public sealed partial class PagePictureView : Image
{
    private Sprite[] _frames = [];
    private int _frame;
    private float _time;

    [Bind] public partial MovingPicture? Picture { get; set; }

    /// <summary>Share of the available width, from 0 to 1. With 0 the picture has its own width, if there is room.</summary>
    [Bind] public partial float Share { get; set; }

    public override LayoutSize GetLayoutSize(Axis axis)
    {
        if (!Sprite.Exists())
            return new LayoutSize(0, 0, -1);

        var room = RectTransform.Size.X;
        var width = Share > 0 ? room * Share : MathF.Min(room, Sprite.Size.X);
        return axis == Axis.Horizontal ? new LayoutSize(0, Sprite.Size.X, -1) : new LayoutSize(0, width * Sprite.Size.Y / Sprite.Size.X, -1);
    }

    protected override void Update()
    {
        if (_frames.Length < 2 || (_time += Runtime.Current.Time.Delta) < Picture!.Seconds[_frame])
            return;

        (_time, _frame) = (0, (_frame + 1) % _frames.Length);
        Sprite = _frames[_frame];
    }

    partial void OnPictureChanged()
    {
        _frames = Picture == null ? [] : [.. Picture.Frames.Select(static frame => Sprite.Of(frame))];
        (_time, _frame, Sprite) = (0, 0, _frames.FirstOrDefault());
        LayoutSystem.Mark(RectTransform);
    }
}
