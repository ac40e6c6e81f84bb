using Engine.Ui;

namespace Game.Screens.SagaMaps;

/// <summary>A level's button whose state is set by the events of other elements: <c>&lt;Button onClick="#state.SelectState"/&gt;</c>.</summary>
public sealed partial class SagaMapStateView : UiBehaviour
{
    [Part] private SceneObject _states = null!;

    [Bind] public partial bool IsOn { get; private set; }
    [Bind] public partial bool IsSelected { get; private set; }

    [Handler] public void SetOnState() => IsOn = true;
    [Handler] public void SetOffState() => IsOn = false;
    [Handler] public void SelectState() => IsSelected = true;
    [Handler] public void SetDisabled() => _states.SetActive(false);
    [Handler] public void SetEnabled() => _states.SetActive(true);
}
