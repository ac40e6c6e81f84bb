using Engine.Ui;

namespace Game.Platform.Sound;

/// <summary>Plays a sound when its element is clicked, or pressed with a key.</summary>
public sealed partial class ClickSound : UiBehaviour, IPointerClickHandler, ISubmitHandler
{
    [Field(Alias = "sound")] public partial SoundType SoundOnClick { get; set; } = SoundType.ButtonCommon;

    public void OnPointerClick(PointerEvent pointer) => Play();

    public void OnSubmit() => Play();

    private void Play()
    {
        if (GetComponent<Selectable>() is not { IsInteractable: false })
            SoundsManager.Play(SoundOnClick, SceneObject);
    }
}
