using System.Reflection;

namespace Game.Screens.Navigation;

/// <summary>
/// Marks a screen during which screens that <see cref="CanWaitAttribute">can wait</see> are held back: ceremonies, celebrations, urgent
/// questions.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class HoldsOthersAttribute : Attribute;

/// <summary>Marks a screen that may be opened at any moment, and waits while another one holds it back.</summary>
/// <param name="id">The name of the screen in the queue.</param>
[AttributeUsage(AttributeTargets.Class)]
public sealed class CanWaitAttribute(string id) : Attribute
{
    public string Id => id;

    /// <summary>Whether at most one screen with this id waits. Further ones are dropped.</summary>
    public bool Once { get; init; }
}

/// <summary>Creates screens, and queues those that have to wait.</summary>
public sealed class ViewControllerFactory
{
    private const string AnyId = "GENERIC";

    private readonly Queue<(string Id, Action Create)> _scheduled = new();
    private int _holds;

    /// <summary>Whether a visible screen holds others back. The lock does not count its callers: one release is enough.</summary>
    public bool IsLocked { get; private set; }

    /// <summary>Whether there is a root screen on which others can open. Without one, screens that can wait do so.</summary>
    internal bool HasRoom { get; set; } = true;

    /// <summary>Whether screens that can wait do so now.</summary>
    internal bool MustWait => IsLocked || !HasRoom || _holds > 0;

    public void Lock() => IsLocked = true;

    /// <summary>Releases the lock and creates the waiting screens, until one of them holds the rest back again.</summary>
    public void Unlock()
    {
        if (!IsLocked)
            return;

        IsLocked = false;
        CreateNextScheduledViewController();
    }

    /// <summary>Holds back screens that can wait until the result is disposed of. In contrast to the lock, several holds are counted.</summary>
    internal IDisposable HoldBack()
    {
        _holds++;
        return new Held(this);
    }

    /// <summary>Creates a screen without showing it. A screen that holds others back does so from before its creation until it is gone.</summary>
    public T Create<T>([Fits(typeof(IAbout<>))] object? model = null) where T : ViewController, new()
    {
        var holds = typeof(T).IsDefined(typeof(HoldsOthersAttribute));
        if (holds)
            Lock();

        try
        {
            var screen = new T();
            if (screen is IAbout about)
                about.Take(model ?? throw new ArgumentNullException(nameof(model), $"{typeof(T).Name} is about a {about.ModelType.Name}."));
            else if (model != null)
                throw new ArgumentException($"{typeof(T).Name} is about nothing, but got a {model.GetType().Name}.", nameof(model));

            if (holds)
                screen.WhenGone += Unlock;

            return screen;
        }
        catch when (holds)
        {
            Unlock();
            throw;
        }
    }

    public bool IsScheduled(string viewId) => _scheduled.Any(waiting => waiting.Id == viewId);

    public void CreateViewController<T>(Func<T> create, Action<T> setup, Action<T> present, Func<bool>? predicate)
    {
        if (predicate != null && !predicate())
            return;

        var made = create();
        setup(made);
        present(made);
    }

    /// <summary>Queues a screen. It is created after the next release of the lock.</summary>
    public void CreateViewControllerAsync<T>(string? viewId, Func<T> create, Action<T> setup, Action<T> present, Func<bool>? predicate) =>
        _scheduled.Enqueue((string.IsNullOrEmpty(viewId) ? AnyId : viewId, () => CreateViewController(create, setup, present, predicate)));

    /// <summary>Creates a screen now, or queues it if it is held back. The predicate is asked only for a queued screen.</summary>
    public void CreateViewControllerWhenPossible<T>(string? viewId, Func<T> create, Action<T> setup, Action<T> present, Func<bool>? predicate)
    {
        if (MustWait)
            CreateViewControllerAsync(viewId, create, setup, present, predicate);
        else
            CreateViewController(create, setup, present, null);
    }

    /// <summary>Creates the waiting screens. A screen that throws does not stop the others.</summary>
    public void CreateNextScheduledViewController()
    {
        while (!MustWait && _scheduled.TryDequeue(out var next))
            Guard.Run(next.Create);
    }

    private sealed class Held(ViewControllerFactory factory) : IDisposable
    {
        private bool _isOver;

        public void Dispose()
        {
            if (_isOver)
                return;

            _isOver = true;
            factory._holds--;
            factory.CreateNextScheduledViewController();
        }
    }
}
