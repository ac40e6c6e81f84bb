/*
 * Stands in for a real input: it writes to a shared list when it is queued and when it executes,
 * then runs the action that a test gave it.
 */
using Game.Match.Input;

namespace Game.Match.Tests.Input;

/// <summary>An input system that records its calls.</summary>
internal sealed class CountingInput : GameInputSystem
{
    private readonly List<string>? _heard;
    private readonly string _name;

    public CountingInput(SceneObject player, uint netId, List<string>? heard = null, string name = "")
    {
        (PlayerObject, PlayerNetId) = (player, netId);
        (_heard, _name) = (heard, name);
    }

    public bool IsValid { get; init; } = true;
    public Action? Action { get; init; }

    public override void PreExecute() => _heard?.Add($"queued {_name}");

    /// <summary>
    /// The base check sets the error; IsValid can only turn its yes into a no.
    /// </summary>
    public override bool Validate(out NetworkErrorType error) => base.Validate(out error) && IsValid;

    public override void ExecuteLogic()
    {
        _heard?.Add($"{Tick} {_name}");
        Action?.Invoke();
    }
}
