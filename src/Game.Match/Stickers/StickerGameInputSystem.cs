/*
 * Checks that a sticker may be shown, then handles it in two steps. ExecuteLogic, on the server,
 * refreshes the player's visibility and tells the IStickerServer observers; ExecutePosNotify hands
 * key and duration to the ISticker components. Both do nothing for an input without a sticker
 * type.
 */
using Game.Match.Input;
using Game.Match.Players;
using Game.Platform.Objects;

namespace Game.Match.Stickers;

/// <summary>Shows a sticker above a player, which reveals a hidden one.</summary>
[CarriesOut(InputType.Sticker)]
public sealed class StickerGameInputSystem : GameInputSystem<StickerGameInput>
{
    private const int TicksVisible = 40;

    public override bool IsOnlyForTeam => Input.OnlyForTeam();

    /// <summary>
    /// Also false without a PlayerStatusController, because the pattern fails on null.
    /// </summary>
    private bool IsOnGround => PlayerObject.GetComponent<PlayerStatusController>() is { Status: not PlayerStatus.Flying };

    /// <summary>
    /// Ownership is checked only for received input, where HasSticker also rejects a null type.
    /// </summary>
    public override bool PreValidate(out NetworkErrorType error) => base.PreValidate(out error) && IsOnGround && (!IsReceived || PlayerObject.HasSticker(Input.Type));

    public override bool Validate(out NetworkErrorType error) => base.Validate(out error) && IsOnGround;

    public override void ExecuteLogic()
    {
        if (!IsServer || Input.Type is not { } type)
            return;

        Visibility.RefreshAction(TicksVisible);
        foreach (var observer in PlayerObject.Each<IStickerServer>())
            observer.OnShowSticker(type);
    }

    public override void ExecutePosNotify()
    {
        if (Input.Type is not { } type)
            return;

        foreach (var shown in PlayerObject.Each<ISticker>())
            shown.ShowSticker(type, Input.Duration);
    }
}
