using Game.Match.Input;

namespace Game.Match.Tests.Input;

/// <summary>Notes what happens to it.</summary>
internal sealed class CountingInput(SceneObject player, uint netId, List<string>? heard = null, string name = "") : GameInputSystem(player, netId)
{
    public bool IsValid { get; init; } = true;
    public Action? Action { get; init; }

    public override void PreExecute() => heard?.Add($"queued {name}");

    public override bool Validate(out NetworkErrorType error) => base.Validate(out error) && IsValid;

    public override void ExecuteLogic()
    {
        heard?.Add($"{Tick} {name}");
        Action?.Invoke();
    }
}
