namespace Game.Screens.Navigation;

/// <summary>Waits until all named tasks are done, and then runs the completions.</summary>
public sealed class TaskBarrier(IEnumerable<string> tasks, IEnumerable<Action>? completions = null)
{
    private readonly OrderedDictionary<string, bool> _taskFinished = new(tasks.Distinct().Select(static task => KeyValuePair.Create(task, false)));
    private readonly List<Action> _completions = [.. completions ?? []];
    private bool _executeAutomatically = true;
    private bool _destroyCompletion;

    public TaskBarrier()
        : this([])
    {
    }

    /// <summary>Adds a task. A task that was done is pending again.</summary>
    public void AddTask(string task) => _taskFinished[task] = false;

    public bool HasTask(string task) => _taskFinished.ContainsKey(task);

    public void TaskDone(string task)
    {
        if (!HasTask(task))
            return;

        _taskFinished[task] = true;
        if (_executeAutomatically)
            CheckAllTasksCompleted();
    }

    public bool CompletedTasks() => _taskFinished.Values.All(static done => done);

    public List<string> GetTasks() => [.. _taskFinished.Keys];

    public void AddCompletion(Action completion) => _completions.Add(completion);
    public void ClearCompletionCallbacks() => _completions.Clear();

    /// <summary>Makes the completions run only once.</summary>
    public void DestroyCompletionAfterExecution() => _destroyCompletion = true;

    /// <summary>From now on the completions wait for <see cref="ExecuteCompletion"/>.</summary>
    public void ExecuteCompletionManually() => _executeAutomatically = false;

    public void ExecuteCompletion()
    {
        if (!_executeAutomatically)
            CheckAllTasksCompleted();
    }

    private void CheckAllTasksCompleted()
    {
        if (!CompletedTasks())
            return;

        foreach (var completion in _completions.ToArray())
            completion();

        if (_destroyCompletion)
            _completions.Clear();
    }
}
