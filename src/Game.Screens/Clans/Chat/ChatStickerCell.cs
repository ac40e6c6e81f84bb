using Engine.Ui;

namespace Game.Screens.Clans.Chat;

/// <summary>A sticker in the chat, which jumps when it is tapped. Those of subscribers have a crown: <c>&lt;ChatStickerCell line="{this}"/&gt;</c>.</summary>
public sealed partial class ChatStickerCell : UiBehaviour
{
    private const float TouchedScale = 0.8f;
    private const float SecondsToJump = 0.3f;
    private const float Overshoot = 1.4f;

    [Part] private RectTransform _sticker = null!;

    private Tween _jump;

    [Bind] public partial ChatSticker? Line { get; set; }

    [Handler]
    private void Touch()
    {
        if (_jump.IsPlaying)
            return;

        _sticker.LocalScale = new(TouchedScale);
        _jump = _sticker.TweenScale(1, SecondsToJump).Ease(Ease.OutBack, Overshoot).For(this);
    }
}
