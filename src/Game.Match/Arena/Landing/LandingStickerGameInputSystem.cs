using Game.Match.Input;
using Game.Platform.Objects;

namespace Game.Match.Arena;

/// <summary>Queues a sticker for those who choose where to land.</summary>
[CarriesOut(InputType.LandingSticker)]
public sealed class LandingStickerGameInputSystem : GameInputSystem<LandingStickerGameInput>
{
    public override void ExecuteLogic()
    {
        if (IsServer && Input.Type is { } type)
            PlayerObject.GetOrAddComponent<LandingSticker>().AddSticker(type);
    }
}
