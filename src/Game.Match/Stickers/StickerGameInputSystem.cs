using Game.Match.Input;
using Game.Match.Players;

namespace Game.Match.Stickers;

/// <summary>Shows the sticker of a player, which gives him away for a while.</summary>
[CarriesOut(InputType.Sticker)]
public sealed class StickerGameInputSystem : GameInputSystem<StickerGameInput>
{
    private const int TicksVisibleAfterSticker = 40;

    public override bool PreValidate(out NetworkErrorType error) => base.PreValidate(out error) && !IsFlying();

    public override bool Validate(out NetworkErrorType error) => base.Validate(out error) && !IsFlying();

    public override void ExecuteLogic()
    {
        if (!IsServer || !PlayerObject.Exists())
            return;

        Visibility.RefreshAction(TicksVisibleAfterSticker);
        foreach (var part in PlayerObject.GetComponents<IStickerServer>())
            part.OnShowSticker(Input.Type ?? "");
    }

    public override void ExecutePosNotify()
    {
        foreach (var part in PlayerObject.GetComponents<ISticker>())
            part.ShowSticker(Input.Type ?? "", Input.Duration);
    }

    private bool IsFlying() => PlayerObject.GetComponent<PlayerStatusController>() is not { Status: not PlayerStatus.Flying };
}
