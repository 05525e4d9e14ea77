// The sender of requests and the listener for errors belong to the process.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
