using Game.Match.Input;
using Game.Match.Stickers;
using Game.Platform.Objects;

namespace Game.Match.Arena;

/// <summary>Queues a sticker that the player shows to the others in the lobby.</summary>
[CarriesOut(InputType.LandingSticker)]
public sealed class LandingStickerGameInputSystem : GameInputSystem<LandingStickerGameInput>
{
    public override bool PreValidate(out NetworkErrorType error) => base.PreValidate(out error) && (!IsReceived || PlayerObject.HasSticker(Input.Type));

    public override void ExecuteLogic()
    {
        if (IsServer && Input.Type is { } type)
            PlayerObject.GetOrAddComponent<LandingSticker>().AddSticker(type);
    }
}
