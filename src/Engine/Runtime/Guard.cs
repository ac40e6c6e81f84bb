namespace Engine;

/// <summary>Runs callbacks whose failure must not stop the frame.</summary>
public static class Guard
{
    public static void Run(Action action)
    {
        try
        {
            action();
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }
}
