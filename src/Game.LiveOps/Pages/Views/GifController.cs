using Engine.Ui;

namespace Game.LiveOps.Pages;

/// <summary>Plays an animated picture. The first visible frame is the second one, after the duration of the first.</summary>
public sealed class GifController : Behaviour
{
    private MovingPicture _picture = null!;
    private RawImage _imageViewer = null!;
    private int _currentFrame;
    private float _time;

    public void Setup(MovingPicture picture, RawImage imageViewer) => (_picture, _imageViewer) = (picture, imageViewer);

    protected override void Update()
    {
        _time += Runtime.Current.Time.Delta;
        if (_time < _picture.Seconds[_currentFrame])
            return;

        (_time, _currentFrame) = (0, (_currentFrame + 1) % _picture.Frames.Count);
        _imageViewer.Texture = _picture.Frames[_currentFrame];
        _imageViewer.Enabled = true;
    }
}
