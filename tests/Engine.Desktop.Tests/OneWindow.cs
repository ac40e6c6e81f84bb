// The window system serves one thread at a time.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
