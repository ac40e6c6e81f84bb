namespace Game.Screens.Startup;

/// <summary>Marks a class that shows players what the makers plan for them, and begins with each start of the game once the player has logged in.</summary>
/// <param name="place">Lower ones begin first, such as popups before the rules that show some.</param>
public sealed class LiveOpsAttribute(int place) : ClassAttribute<ICompanion>
{
    public const int Popups = 10;
    public const int Rules = 20;
    public const int Journeys = 30;
    public const int Modules = 40;

    public int Place => place;
}

/// <summary>Begins all that carries <see cref="LiveOpsAttribute"/>, and disposes of it in the opposite order.</summary>
[Service<ILiveOpsModules>]
public sealed class LiveOpsModules : ILiveOpsModules, IDisposable
{
    private readonly Stack<ICompanion> _begun = [];

    public void Begin()
    {
        foreach (var module in Classes.With<LiveOpsAttribute>().OrderBy(static module => module.Place))
        {
            var companion = module.Create();
            _begun.Push(companion);
            Guard.Run(companion.Begin);
        }
    }

    public void Dispose()
    {
        while (_begun.TryPop(out var module))
            Guard.Run(() => (module as IDisposable)?.Dispose());
    }
}
