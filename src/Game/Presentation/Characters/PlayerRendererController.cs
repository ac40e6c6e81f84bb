using Engine;
using Game.Match.Characters;
using Game.Match.Core;
using Game.Match.Health;

namespace Game.Presentation.Characters;

/// <summary>Gives a player of the match his animal, with his name above it.</summary>
public sealed class PlayerRendererController : GameBehaviour
{
    /// <summary>The animal, once the player's profile is known.</summary>
    public CharacterRenderer? Character { get; private set; }

    protected override void AwakeCallback() => GetComponent<PlayerController>()!.AddStartHandler(_ => ShowModel());

    private void ShowModel()
    {
        var player = GetComponent<PlayerController>()!;
        var name = CharacterExtension.CharIdToCharacterEnum(player.Profile?.CharacterKey).ToString();
        Character = CharacterRenderer.Attach(SceneObject, name);
        if (!Character.Exists())
            return;

        Character.IsOwn = player.IsLocalPlayer;
        Character.SetName(player.Profile?.Name ?? "");
    }
}
